// The operating result. Amounts are in units of the dataset's `moneda`; percentages are plain numbers.
import type { Units } from '#locale/money.ts'
import type { Figure, NamedGroup } from './analyticRecords.ts'

export type ProfitabilityLine = {
  id: string
  label: string
  /** `resultado` and `subtotal` are emphasized. Any other value is an ordinary line. */
  grupo: string
  actual: Units
  anterior: Units
  variacion_pct: Figure
  pct_ingresos: Figure
}

/** The collections of one channel or one branch. */
export type CollectedGroup = NamedGroup & {
  operaciones: number
  bruto: Units
  comisiones: Units
  impuestos: Units
  neto: Units
}
export type ChannelRow = CollectedGroup & { tasa_comision_pct: Figure; tasa_total_pct: Figure }
type BranchRow = CollectedGroup & { margen_pct: Figure }

export type ProfitabilityWorkspaceData = {
  moneda: string
  periodo: { desde: string; hasta: string; anterior_desde: string; anterior_hasta: string }
  resumen: {
    ingresos_brutos: Units
    variacion_ingresos_pct: Figure
    comisiones_cobro: Units
    impuestos_cobro: Units
    impuestos_banco: Units
    /** Net collections as a percentage of gross collections. */
    margen_bruto_cobro_pct: Figure
    compras_gastos: Units
    resultado_operativo: Units
    margen_operativo_pct: Figure
    variacion_resultado_pct: Figure
  }
  /** The number of documents of each kind that were added up. */
  fuentes: { liquidaciones: number; facturas_emitidas: number; ordenes_compra: number; facturas_gastos: number }
  cascada: ProfitabilityLine[]
  por_canal: ChannelRow[]
  por_sucursal: BranchRow[]
  /** `mes` is a text to show, not a key. */
  evolucion: Array<{ mes: string; ingresos: Units; resultado: Units }>
}
