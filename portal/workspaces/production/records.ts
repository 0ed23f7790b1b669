// Amounts are integer cents in the record's `moneda`, or null for an unknown cost.
import type { Cents } from '#locale/money.ts'

/** A material of a recipe. `mermaBp` is the expected waste in basis points: 250 means 2.5 %. */
export type RecipeMaterial = { lineNo: number; nombre: string; cantidadPorLote: number; mermaBp: number }

type RecipeHead = { codigo: string; nombre: string; rendimientoUnidades: number; moneda: string }

export type ProductionRecipe = RecipeHead & {
  id: string
  productoFinalNombre: string
  costoEstimadoLoteCentavos: Cents | null
  materiales: RecipeMaterial[]
}

export type NewRecipe = RecipeHead & {
  productoFinalId: string
  costoManoObraCentavos: Cents
  costoIndirectoCentavos: Cents
  materiales: Array<{ productId: string; cantidadPorLote: number; mermaBp: number }>
}

export type ProductionOrder = {
  id: string
  numero: number
  productoFinalNombre: string
  bomCodigo: string
  depositoNombre: string
  lotes: number
  unidadesEsperadas: number
  unidadesProducidas: number
  estado: 'planificada' | 'en_proceso' | 'completada' | 'cancelada'
  moneda: string
  costoTotalCentavos: Cents | null
  costoUnitarioCentavos: Cents | null
}

export type NewOrder = { bomId: string; lotes: number; notas: string }

type ProjectHead = { codigo: string; nombre: string; clienteNombre: string; moneda: string }

export type CostingProject = ProjectHead & {
  id: string
  estado: 'activo' | 'pausado' | 'cerrado'
  horasTotales: number
  ingresosCentavos: Cents
  costosCentavos: Cents
  margenCentavos: Cents
  margenPct: number | null
}

export type NewProject = ProjectHead & { presupuestoCentavos: Cents; tarifaHoraCentavos: Cents }

/** An entry of a project. Invalid hours are sent as null, and the server rejects them. */
export type ProjectEntry = {
  tipo: 'horas' | 'gasto' | 'ingreso'
  horas?: number | null
  montoCentavos?: Cents
  descripcion: string
}
