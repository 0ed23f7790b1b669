// Data of the treasury widgets. Amounts are in currency units. A newer server may send states that are not named here.
import type { Units } from '#locale/money.ts'
import type { Amount } from './widgetRecords.ts'

type Holiday = { fecha: string; nombre: string }

/** One month of a calendar. `dias` has only the days with entries. */
export type MonthOf<Day> = { mes: string; hoy: string; dias: Day[]; feriados: Holiday[] }

/** `estado` is `conciliado`, `no_conciliado`, `parcial`, `pendiente`, `futuro`, `sin_cruzar` or `sin_banco`. */
export type CalendarPlatformEntry = {
  codigo: string
  nombre: string
  estado: string
  neto: Amount
  liquidaciones: number
  /** The number of settlements without a net amount. They are missing in all totals. */
  sin_neto?: number
  detalle_estados?: Array<{ estado: string; cantidad: number }>
}

export type CalendarDay = { fecha: string; estado: string; total: Amount; plataformas: CalendarPlatformEntry[] }

export type SettlementCalendar = MonthOf<CalendarDay> & {
  liquidaciones: number
  total: Amount
  banco_hasta: string | null
}

export type PayoutGroup = { cantidad: number; monto: Amount }

export type PayoutStatusSummary = {
  llego: PayoutGroup
  /** Overdue payouts: the bank's movements were checked and do not have them. */
  falta_llegar: PayoutGroup & { desde?: string | null; plataformas: Array<{ nombre: string; monto: Amount }> }
  /** Payouts that are due, but still within the usual delay. */
  en_espera: PayoutGroup
  /** Payouts that are due, but have not been compared with the bank's movements. */
  sin_cruzar: PayoutGroup & { plataformas: Array<{ nombre: string }> }
  /** Future payouts. `por_dia` has an entry for each day with a payout. */
  proximos: PayoutGroup & { hasta: string; por_dia: unknown[] }
  sin_banco?: PayoutGroup
  sin_neto?: number
  banco_hasta: string | null
}

/** `estado` is `vencida`, `hoy`, `semana`, `futura` or `pagada`. */
export type AgendaItem = { codigo: string; plataforma: string; numero: string | null; importe: Amount; estado: string }
export type AgendaDay = { fecha: string; estado: string; total: Amount; items: AgendaItem[] }
type AgendaGroup = 'vencido' | 'a_vencer' | 'pagado'

export type AgendaData = MonthOf<AgendaDay> & {
  resumen: Record<AgendaGroup, Amount> & { sin_importe?: Partial<Record<AgendaGroup, number>> }
}

export type TimelineItem = {
  key: string
  numero: string | null
  etiqueta: string
  plataforma: string
  inicio: string
  fin: string
  dias: number
  importe: Amount
  estado: string
}

export type TimelineData = {
  desde: string
  hasta: string
  hoy: string
  items: TimelineItem[]
  hay_mas: boolean
  total: number
}

export type ClockData = { zonas?: string[]; objetivo?: string }

export type AccountRow = {
  plataforma: string
  banco: string
  cuenta: string
  saldo: Amount
  moneda: string
  saldo_fecha: string | null
  ingresos_mes: Units
  egresos_mes: Units
  estado: string
  estado_texto?: string
  ultimo_movimiento: string | null
}

export type AccountCurrencyTotal = { moneda: string; saldo: Units; cuentas: number; incompleto: boolean }
export type AccountsPayload = { cuentas?: AccountRow[]; total_por_moneda?: AccountCurrencyTotal[] }

export type CashGrouping = 'dia' | 'semana'
export type CashMovement = { concepto: string; fecha: string; valor: Amount }

/** One day or week of the projection. `salidas` is positive; `saldo` is the balance at the end. */
export type CashBucket = {
  desde: string
  hasta: string
  entradas: Units
  salidas: Units
  neto: Units
  saldo?: Amount
  /** Any `tipo` other than `entrada` is an outflow. */
  movimientos?: Array<CashMovement & { tipo: string }>
}

export type StartingAccount = { banco: string; cuenta: string | null; fecha: string | null; saldo: Amount }
export type OverdueBill = { vencimiento: string; plataforma_nombre: string; numero: string | null; importe: Amount }

/** The cash projection, in pesos. Without `saldo_inicial` it has only flows and no balance. */
export type TreasuryProjectionData = {
  horizonte: number
  agrupar: CashGrouping
  hasta: string
  saldo_inicial: Amount
  saldo_final: Amount
  flujo_neto: Units
  entradas: Units
  salidas: Units
  saldos: StartingAccount[]
  tramos: CashBucket[]
  mayores_entradas: CashMovement[]
  mayores_salidas: CashMovement[]
  /** Bills that were due before today and are not paid. None of the `tramos` includes them. */
  vencido_sin_pagar: { cantidad: number; importe: Amount }
  vencidas_lista: OverdueBill[]
  primer_saldo_negativo: string | null
  avisos: string[]
}
