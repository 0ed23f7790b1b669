/*
 * Builds the workshop of a company. A sample organization with a main warehouse gets recipes, then
 * orders that use those recipes, then projects; another company starts with empty lists. Recipes
 * must come first because the orders pick from them by position. The amounts in the tables are in
 * pesos and become cents here.
 */
import type { Company } from '../../company/company.ts'
import { nextId } from '../../company/trade/newRecords.ts'
import { statePerOwner } from '../../demo.ts'
import { costOf, type Workshop } from './workshop.ts'

/** Name, product, units per batch, labor in pesos, material, its quantity and its waste. */
const RECIPES = [
  ['Fraccionado de jabón', 'Jabón líquido', 10, 6_000, 'Detergente concentrado', 2, 250],
  ['Rebobinado de rollos de cocina', 'Rollo de cocina', 24, 9_000, 'Bobina de papel', 3, 400],
  ['Armado de cajas para envíos', 'Caja para envíos', 4, 5_000, 'Cartón corrugado', 3, 0],
] as const

const ORDER_STATES = ['completada', 'cancelada', 'completada', 'en_proceso', 'planificada'] as const

/** Name, state, hours, costs and income in pesos. */
const PROJECTS = [
  ['Equipamiento de baños', 'cerrado', 64, 910_000, 2_150_000],
  ['Envases con marca propia', 'activo', 38.5, 420_000, 1_180_000],
  ['Línea de embalaje a medida', 'activo', 12, 85_000, 0],
] as const

export const workshopOf = statePerOwner(({ organization, trade }: Company) => {
  const workshop: Workshop = { recipes: [], orders: [], projects: [] }
  const { recipes, orders, projects } = workshop
  const warehouse = trade.warehouses.find(({ main }) => main)
  // Orders need a warehouse, so without a main one the workshop stays empty.
  if (!organization.sample || !warehouse) return workshop
  const findProductNamed = (start: string) => trade.products.find(({ name }) => name.startsWith(start))

  for (const [nombre, made, units, work, used, quantity, wasteBp] of RECIPES) {
    const [product, material] = [findProductNamed(made), findProductNamed(used)]
    // A recipe whose product or material is not in the company's trade is left out. Its code comes
    // from the length of the list, so the numbering has no gaps.
    if (!product || !material) continue
    recipes.push({
      id: nextId('receta', recipes),
      codigo: `BOM-0${recipes.length + 1}`,
      nombre,
      product,
      units,
      workCents: work * 100,
      materials: [{ product: material, quantity, wasteBp }],
    })
  }
  for (const [index, estado] of ORDER_STATES.entries()) {
    // With three recipes, the five orders use recipes 0, 1, 2, 0, 1 and have 2, 3, 4, 2, 3
    // batches. With no recipes, the remainder is NaN, the lookup gives undefined and the order is
    // skipped.
    const [recipe, lotes] = [recipes[index % recipes.length], 2 + (index % 3)]
    if (!recipe) continue
    // Left undefined for orders that are not completed, so their cost follows the current prices
    // of the materials.
    const finalCents = estado === 'completada' ? costOf(recipe, lotes) : undefined
    orders.push({ id: nextId('orden', orders), numero: index + 1, lotes, estado, recipe, warehouse, finalCents })
  }
  for (const [index, [nombre, estado, horas, spent, earned]] of PROJECTS.entries()) {
    // The rate is 9,500 pesos per hour. A project without a customer at its position gets an empty
    // name.
    projects.push({
      id: nextId('proyecto', projects),
      codigo: `PRJ-0${index + 1}`,
      nombre,
      clienteNombre: trade.customers[index]?.name ?? '',
      estado,
      rateCents: 950_000,
      entries: [
        { tipo: 'horas', horas, descripcion: 'Taller' },
        { tipo: 'gasto', montoCentavos: spent * 100, descripcion: 'Materiales' },
        { tipo: 'ingreso', montoCentavos: earned * 100, descripcion: 'Certificación' },
      ],
    })
  }
  return workshop
})
