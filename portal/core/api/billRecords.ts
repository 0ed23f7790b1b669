// The bills that a company receives. Amounts are in currency units; `moneda` of the same record names the currency.
import type { Figure, NamedGroup, WorkspaceAlert, WorkspacePage } from './analyticRecords.ts'
import type { AgendaData } from './treasuryRecords.ts'

export type BillDueState = 'vencida' | 'hoy' | 'semana' | 'futura' | 'pagada' | 'sin_dato'

/** The options of the list's status filter. */
export type BillStatus =
  'todas' | 'impagas' | 'vencidas' | 'por_vencer' | 'vigentes' | 'pagadas' | 'sin_vencimiento' | 'sin_importe'

export type BillCurrencySummary = {
  moneda: string
  pendiente: Figure
  pendiente_n: number
  vencidas: Figure
  vencidas_n?: number
  /** Due today or within seven days. */
  por_vencer_7d: Figure
  por_vencer_7d_n?: number
  /** All bills of the period, paid or not. */
  facturado: Figure
  facturado_n: number
  pagadas: Figure
  pagadas_n: number
}

export type BillGroupTotals = NamedGroup & {
  moneda: string
  facturado: Figure
  pendiente: Figure
  vencidas: Figure
  facturas: number
  /** This field and `pagadas` are sent only for providers. */
  vencidas_n?: number
  pagadas?: Figure
}

export type BillMonthTotals = {
  mes: string
  moneda: string
  facturado: Figure
  pendiente: Figure
  pagadas: Figure
  facturas: number
}

type BillHead = {
  plataforma_nombre: string
  numero: string
  estado: BillDueState
  /** The company's account or customer number at the provider. */
  cliente: string | null
  fecha: string | null
  vencimiento: string | null
  moneda: string
  total: Figure
  pagada: boolean
}

export type ReceivedBillRow = BillHead & {
  platform: string
  ext_id: string
  /** Negative if the bill is overdue. */
  dias_para_vencer: number | null
  comercio: string | null
}

type BillLineItem = {
  descripcion: string
  familia: string | null
  jurisdiccion: string | null
  /** The tax rate in per cent. */
  alicuota: Figure
  importe: Figure
}

export type ReceivedBillDetail = BillHead & {
  tipo: string | null
  emisor_cuit: string | null
  domicilio: string | null
  periodo_desde: string | null
  periodo_hasta: string | null
  lineas: BillLineItem[]
  pago_banco: { banco: string | null; fecha: string; importe: Figure; descripcion: string | null } | null
  extra?: Record<string, unknown> | null
}

export type InvoicesWorkspaceData = WorkspacePage<ReceivedBillRow> & {
  clase: string
  /** The currency of the groups, the trend, the agenda and the list. */
  moneda_activa?: string | null
  monedas: BillCurrencySummary[]
  alertas: WorkspaceAlert[]
  por_proveedor: BillGroupTotals[]
  por_sucursal: BillGroupTotals[]
  evolucion: BillMonthTotals[]
  agenda?: AgendaData | null
  puede_editar_marca: boolean
}

export type UtilityState = 'vencida' | 'por_vencer' | 'vigente' | 'sin_dato'

/** A utility bill, always in the region's currency. */
export type UtilityBill = {
  /** The key of the provider. */
  empresa: string
  nombre: string
  numero: string
  cliente: string | null
  emision: string | null
  vencimiento: string | null
  estado: UtilityState
  total: Figure
}

/** `total` counts all matching bills. `facturas` may have only some of them. */
export type UtilityBillList = { facturas: UtilityBill[]; total: number }

export type UtilityProvider = { empresa: string; nombre: string; facturas: number }
export type UtilityProviderTotals = UtilityProvider & { total: Figure }

export type UtilitySummary = Record<'vencidas' | 'por_vencer' | 'vigentes', { n: number; total: Figure }> & {
  facturas: number
  total: Figure
  sin_dato: { n: number }
  por_empresa: UtilityProviderTotals[]
}
