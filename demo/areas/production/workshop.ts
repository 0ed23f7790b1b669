// Recipes, orders and projects, and what they cost.
import type { CostingProject, ProductionOrder, ProductionRecipe, ProjectEntry } from '#workspaces/production/records.ts'
import { sumOf } from '../../company/sums.ts'
import { roundQuantity } from '../../company/trade/calculations.ts'
import type { Product, Warehouse } from '../../company/trade/records.ts'

/**
 * `quantity` is what one batch takes before waste. `wasteBp` is in basis points: 250 is 2.5%.
 */
type Material = { product: Product; quantity: number; wasteBp: number }

/** `workCents` is the labor and the overhead of one batch. */
type Recipe = {
  id: string
  codigo: string
  nombre: string
  product: Product
  units: number
  workCents: number
  materials: Material[]
}

/** A completed order keeps the cost of the day on which it was completed. */
export type Order = Pick<ProductionOrder, 'id' | 'numero' | 'lotes' | 'estado'> & {
  recipe: Recipe
  warehouse: Warehouse
  /**
   * Undefined means that the cost is still calculated from the recipe. Null means that it was
   * fixed while a material had no cost.
   */
  finalCents?: number | null
}

export type Project = Pick<CostingProject, 'id' | 'codigo' | 'nombre' | 'clienteNombre' | 'estado'> & {
  rateCents: number
  entries: ProjectEntry[]
}

export type Workshop = { recipes: Recipe[]; orders: Order[]; projects: Project[] }

/**
 * Adds the waste on top of the net quantity: 2 per batch, 3 batches and 250 basis points give 2 ×
 * 3 × 1.025 = 6.15.
 */
export const quantityUsed = ({ quantity, wasteBp }: Material, batches: number) =>
  roundQuantity(quantity * batches * (1 + wasteBp / 10_000))

/** Returns the cost of the batches, or null if one of the materials has no cost. */
export function costOf({ materials, workCents }: Recipe, batches: number) {
  // One unknown cost makes the total unknown; counting it as zero would make the batch look
  // cheaper. After this check, the `?? 0` below has no effect on the result.
  if (materials.some(({ product }) => product.costCents === null)) return null
  // Rounds the total once, so fractions of a cent do not add up across the materials.
  return Math.round(
    workCents * batches +
      sumOf(materials, (material) => quantityUsed(material, batches) * (material.product.costCents ?? 0)),
  )
}

export const recipeRow = (recipe: Recipe): ProductionRecipe => ({
  id: recipe.id,
  codigo: recipe.codigo,
  nombre: recipe.nombre,
  rendimientoUnidades: recipe.units,
  productoFinalNombre: recipe.product.name,
  moneda: 'ARS',
  costoEstimadoLoteCentavos: costOf(recipe, 1),
  materiales: recipe.materials.map(({ product, quantity, wasteBp }, index) => ({
    lineNo: index + 1,
    nombre: product.name,
    cantidadPorLote: quantity,
    mermaBp: wasteBp,
  })),
})

/**
 * The recipe, the warehouse and `finalCents` are taken out first, so the spread below sends only
 * the order's plain fields.
 */
export function orderRow({ recipe, warehouse, finalCents, ...order }: Order): ProductionOrder {
  const units = roundQuantity(recipe.units * order.lotes)
  // Compares with undefined and not with `??`, which would recalculate a cost that was fixed as
  // null.
  const cost = finalCents === undefined ? costOf(recipe, order.lotes) : finalCents
  // `cost &&` passes null and zero through as the unit cost, without dividing.
  return {
    ...order,
    productoFinalNombre: recipe.product.name,
    bomCodigo: recipe.codigo,
    depositoNombre: warehouse.name,
    unidadesEsperadas: units,
    unidadesProducidas: order.estado === 'completada' ? units : 0,
    moneda: 'ARS',
    costoTotalCentavos: cost,
    costoUnitarioCentavos: cost && Math.round(cost / units),
  }
}

export function projectRow({ rateCents, entries, ...project }: Project): CostingProject {
  // Adds up the entries of one kind. Negative entries lower the sum.
  const booked = (kind: ProjectEntry['tipo']) =>
    sumOf(entries, (entry) => (entry.tipo === kind ? (entry.montoCentavos ?? 0) : 0))
  const hours = roundQuantity(sumOf(entries, ({ horas }) => horas ?? 0))
  // Hours count as a cost at the project's rate: 64 hours at 950,000 cents add 60,800,000 cents to
  // the expenses.
  const [income, costs] = [booked('ingreso'), booked('gasto') + Math.round(hours * rateCents)]
  // The margin has one decimal: income of 215,000,000 and costs of 151,800,000 cents give 29.4.
  // Without income there is nothing to divide by, so it is null.
  return {
    ...project,
    moneda: 'ARS',
    horasTotales: hours,
    ingresosCentavos: income,
    costosCentavos: costs,
    margenCentavos: income - costs,
    margenPct: income ? Math.round(((income - costs) / income) * 1000) / 10 : null,
  }
}
