// Money is integer cents in the record's `moneda`; null is a cost that the server cannot tell.

/** `mermaBp` is the expected waste in basis points: 250 is 2.5 %. */
export type RecipeMaterial = { lineNo: number; nombre: string; cantidadPorLote: number; mermaBp: number }

type RecipeHead = { codigo: string; nombre: string; rendimientoUnidades: number; moneda: string }

export type ProductionRecipe = RecipeHead & {
  id: string
  productoFinalNombre: string
  costoEstimadoLoteCentavos: number | null
  materiales: RecipeMaterial[]
}

export type NewRecipe = RecipeHead & {
  productoFinalId: string
  costoManoObraCentavos: number
  costoIndirectoCentavos: number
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
  costoTotalCentavos: number | null
  costoUnitarioCentavos: number | null
}

export type NewOrder = { bomId: string; lotes: number; notas: string }

type ProjectHead = { codigo: string; nombre: string; clienteNombre: string; moneda: string }

export type CostingProject = ProjectHead & {
  id: string
  estado: 'activo' | 'pausado' | 'cerrado'
  horasTotales: number
  ingresosCentavos: number
  costosCentavos: number
  margenCentavos: number
  margenPct: number | null
}

export type NewProject = ProjectHead & { presupuestoCentavos: number; tarifaHoraCentavos: number }

/** Hours that could not be read travel as null, for the server to refuse. */
export type ProjectEntry = {
  tipo: 'horas' | 'gasto' | 'ingreso'
  horas?: number | null
  montoCentavos?: number
  descripcion: string
}
