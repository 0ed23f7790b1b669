// Payouts of card processors and platforms, and whether they arrived at the bank. Amounts are in currency units.
import type { Figure, NamedGroup, WorkspaceAlert, WorkspacePage } from './analyticRecords.ts'
import type { BankCreditStatus } from './settlementRecords.ts'
import type { PayoutStatusSummary, SettlementCalendar } from './treasuryRecords.ts'

export const PAYOUT_FILTERS = [
  'todas',
  'atrasadas',
  'sin_cruzar',
  'en_espera',
  'acreditadas',
  'sin_banco',
  'sin_neto',
] as const

export type PayoutFilter = (typeof PAYOUT_FILTERS)[number]

export type PayoutRow = {
  platform: string
  ext_id: string
  plataforma_nombre: string
  /** The payment date that the platform reported. */
  fecha?: string | null
  fecha_presentacion?: string | null
  comprobante?: string | null
  comercio?: string | null
  tarjeta?: string | null
  banco?: string | null
  bruto?: Figure
  neto?: Figure
  estado_banco: BankCreditStatus | null
  /** The date of the bank credit that matches the payout. `banco_acreditado` is its bank. */
  fecha_acreditacion?: string | null
  banco_acreditado?: string | null
}

export type PayoutGroupRow = NamedGroup & {
  liquidaciones: number
  bruto_liquidado?: Figure
  neto_liquidado?: Figure
  conciliadas?: number | null
}

export type PayoutMonthTotals = {
  mes: string
  liquidaciones: number
  neto: Figure
  bruto: Figure
  alicuota_efectiva?: Figure
}

export type CollectionsWorkspaceData = WorkspacePage<PayoutRow> & {
  estado: PayoutStatusSummary
  resumen: { puede_ver_impuestos?: boolean; puede_ver_conciliacion?: boolean; porcentaje_conciliado: Figure }
  alertas: WorkspaceAlert[]
  calendario: SettlementCalendar
  por_plataforma: PayoutGroupRow[]
  por_sucursal: PayoutGroupRow[]
  por_tarjeta: PayoutGroupRow[]
  evolucion: PayoutMonthTotals[]
}
