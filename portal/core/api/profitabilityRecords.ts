// The operating result. Amounts are units of the dataset's `moneda`, percentages plain numbers.
import type { Units } from '#locale/money.ts'
import type { Figure, NamedGroup } from './analyticRecords.ts'

export type ProfitabilityLine = {
  id: string
  label: string
  /** `resultado` and `subtotal` stand out; anything else is an ordinary line. */
  grupo: string
  actual: Units
  anterior: Units
  variacion_pct: Figure
  pct_ingresos: Figure
}

/** What was collected through one channel, or at one branch. */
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
    /** The net of collections as a share of their gross. */
    margen_bruto_cobro_pct: Figure
    compras_gastos: Units
    resultado_operativo: Units
    margen_operativo_pct: Figure
    variacion_resultado_pct: Figure
  }
  /** How many papers of each kind were added up. */
  fuentes: { liquidaciones: number; facturas_emitidas: number; ordenes_compra: number; facturas_gastos: number }
  cascada: ProfitabilityLine[]
  por_canal: ChannelRow[]
  por_sucursal: BranchRow[]
  /** `mes` is a label, not a key. */
  evolucion: Array<{ mes: string; ingresos: Units; resultado: Units }>
}
