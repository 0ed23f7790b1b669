// Settlements of card processors and payment platforms. Amounts are in currency units; percentages are plain numbers.
import type { Figure, NamedGroup, WorkspaceAlert, WorkspacePage } from './analyticRecords.ts'

export type BankCreditStatus = 'conciliada' | 'atrasada' | 'pendiente' | 'futuro' | 'sin_banco' | 'sin_cruzar'

export type SettlementStatus = 'todas' | 'conciliadas' | 'pendientes' | 'con_diferencia' | 'sin_neto'

type Deducted = { comisiones: Figure; impuestos: Figure; alicuota_efectiva: Figure }

/** Totals of several settlements, for example of a period, a store or a day. */
export type SettledTotals = Deducted & {
  liquidaciones: number
  bruto_liquidado: Figure
  neto_liquidado: Figure
  total_descontado: Figure
}

export type SettlementsSummary = SettledTotals & {
  pct_neto_bruto: Figure
  comisiones_pct: Figure
  impuestos_pct: Figure
  /** The number of settlements without a net amount. */
  sin_importe: number
  /** The number of settlements with a `diferencia_cierre`. */
  con_diferencia: number
  conciliadas: number | null
  conciliadas_neto: Figure
  pendientes_banco: number | null
  pendientes_neto: Figure
  porcentaje_conciliado: Figure
  puede_ver_impuestos: boolean
  puede_ver_conciliacion: boolean
  anterior?: Pick<SettledTotals, 'neto_liquidado' | 'bruto_liquidado' | 'total_descontado'> | null
}

export type SettlementBreakdownRow = NamedGroup & SettledTotals & { conciliadas: number | null }
export type SettlementDayRow = SettledTotals & { fecha: string }

export type SettlementMonthRow = Deducted & {
  mes: string
  liquidaciones: number
  bruto: Figure
  neto: Figure
  descuentos: Figure
}

/** The fields that a row of the list and the detail of a settlement share. */
type SettlementStatement = Deducted & {
  platform: string
  ext_id: string
  plataforma_nombre: string
  /** The settlement's number. If missing, `ext_id` is shown instead. */
  comprobante: string | null
  banco: string | null
  /** The payment date. */
  fecha: string | null
  fecha_presentacion: string | null
  comercio: string | null
  tarjeta: string | null
  bruto: Figure
  neto: Figure
  /** The amount by which gross, deductions and net do not balance. Null if they do. */
  diferencia_cierre: Figure
  /** The difference between the settlement and its sales. Null if there is none. */
  diferencia_ventas: Figure
  ventas_cantidad: number
}

export type SettlementRow = SettlementStatement & {
  total_descontado: Figure
  estado_banco: BankCreditStatus | null
  fecha_acreditacion: string | null
}

export type SettlementsWorkspaceData = WorkspacePage<SettlementRow> & {
  periodo: { desde: string; hasta: string }
  resumen: SettlementsSummary
  alertas: WorkspaceAlert[]
  por_sucursal: SettlementBreakdownRow[]
  por_tarjeta: SettlementBreakdownRow[]
  por_plataforma: SettlementBreakdownRow[]
  por_dia: SettlementDayRow[]
  evolucion: SettlementMonthRow[]
}

export type SettlementConcept = {
  concepto: string
  /** Not unique: a tax may be withheld for two jurisdictions. */
  concepto_codigo: string
  categoria: string
  jurisdiccion: string | null
  base: Figure
  alicuota: Figure
  importe: Figure
}

/** The bank credit of a settlement. `plataforma` is the name of the bank or account that received it. */
export type SettlementBankCredit = { fecha: string; plataforma: string; importe: Figure; descripcion: string | null }

export type SettlementLinkedSale = {
  ext_id: string
  cupon: string | null
  fecha: string | null
  comercio: string | null
  tarjeta: string | null
  cuotas: number | null
  bruto: Figure
}

export type SettlementDetailRecord = SettlementStatement & {
  /** Whether copied and exported data includes fees, taxes and rates. */
  puede_ver_impuestos: boolean
  conceptos: SettlementConcept[]
  acreditacion: SettlementBankCredit | null
  /** Possibly only some of the settlement's sales; `ventas_cantidad` counts all. */
  ventas: SettlementLinkedSale[]
  ventas_bruto: Figure
}
