// The operating result. Amounts are units of the dataset's `moneda`, percentages plain numbers.
import type { Figure, NamedGroup } from './analyticRecords.ts'

export type ProfitabilityLine = {
  id: string
  label: string
  /** `resultado` and `subtotal` stand out; anything else is an ordinary line. */
  grupo: string
  actual: number
  anterior: number
  variacion_pct: Figure
  pct_ingresos: Figure
}

/** What was collected through one channel, or at one branch. */
export type CollectedGroup = NamedGroup & {
  operaciones: number
  bruto: number
  comisiones: number
  impuestos: number
  neto: number
}
export type ChannelRow = CollectedGroup & { tasa_comision_pct: Figure; tasa_total_pct: Figure }
type BranchRow = CollectedGroup & { margen_pct: Figure }

export type ProfitabilityWorkspaceData = {
  moneda: string
  periodo: { desde: string; hasta: string; anterior_desde: string; anterior_hasta: string }
  resumen: {
    ingresos_brutos: number
    variacion_ingresos_pct: Figure
    comisiones_cobro: number
    impuestos_cobro: number
    impuestos_banco: number
    /** The net of collections as a share of their gross. */
    margen_bruto_cobro_pct: Figure
    compras_gastos: number
    resultado_operativo: number
    margen_operativo_pct: Figure
    variacion_resultado_pct: Figure
  }
  /** How many papers of each kind were added up. */
  fuentes: { liquidaciones: number; facturas_emitidas: number; ordenes_compra: number; facturas_gastos: number }
  cascada: ProfitabilityLine[]
  por_canal: ChannelRow[]
  por_sucursal: BranchRow[]
  /** `mes` is a label, not a key. */
  evolucion: Array<{ mes: string; ingresos: number; resultado: number }>
}
