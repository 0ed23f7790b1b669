/*
 * Holds the display texts and date ranges of the bookkeeping screens. The label records are typed
 * by the ledger record types, so a new account type, entry kind or state fails type checking until
 * it has a label. The formatters take integer cents and leave the division by 100 to the last
 * step. The date helpers all start from `localToday`, so the month and the year follow the clock
 * of this PC.
 */
import type { AccountType, EntrySummary, LedgerAccount, LedgerPeriod } from '#core/api/ledgerRecords.ts'
import type { PillTone } from '#core/ui/Pill.tsx'
import { monthOf, monthRange, toLocalDay } from '#locale/calendar.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { monthName } from '#locale/months.ts'

/**
 * `as const` keeps the literal values, from which `BooksTab` is derived. Without it, that type
 * would widen to `string`.
 */
export const booksTabs = [
  { value: 'resumen', label: 'Resumen' },
  { value: 'asientos', label: 'Asientos' },
  { value: 'plan', label: 'Plan de cuentas' },
  { value: 'mayor', label: 'Mayor' },
  { value: 'sumas', label: 'Sumas y saldos' },
  { value: 'estados', label: 'Estados contables' },
  { value: 'iva-digital', label: 'Libro IVA Digital' },
  { value: 'automaticos', label: 'Automáticos' },
] as const

export type BooksTab = (typeof booksTabs)[number]['value']

export const accountTypeOrder = ['activo', 'pasivo', 'pn', 'ingreso', 'egreso'] as const

export const accountTypeLabels: Record<AccountType, string> = {
  activo: 'Activo',
  pasivo: 'Pasivo',
  pn: 'Patrimonio neto',
  ingreso: 'Ingresos',
  egreso: 'Costos y gastos',
}

export const entryKindLabels: Record<EntrySummary['tipo'], string> = {
  automatico: 'Automático',
  manual: 'Manual',
  apertura: 'Apertura',
  cierre: 'Cierre',
  ajuste_inflacion: 'Ajuste por inflación',
  reversion: 'Reversión',
}

export type StateLabel = { label: string; tone: PillTone }

export const entryStateLabels: Record<EntrySummary['estado'], StateLabel> = {
  borrador: { label: 'Borrador', tone: 'warn' },
  contabilizado: { label: 'Contabilizado', tone: 'ok' },
  anulado: { label: 'Anulado', tone: 'neutral' },
}

export const periodStateLabels: Record<LedgerPeriod['estado'], StateLabel> = {
  abierto: { label: 'Abierto', tone: 'ok' },
  cerrado: { label: 'Cerrado', tone: 'neutral' },
  bloqueado: { label: 'Bloqueado', tone: 'warn' },
}

/**
 * Any value other than 'D' gives "Acreedor". It reads only `naturaleza`, so a table column can use
 * it directly as its `render`.
 */
export const normalBalanceLabel = ({ naturaleza }: Pick<LedgerAccount, 'naturaleza'>) =>
  naturaleza === 'D' ? 'Deudor' : 'Acreedor'

/**
 * Equals 1,000,000,000,000 pesos. About 90 such amounts can be added before the sum passes the
 * largest integer that a JavaScript number holds exactly.
 */
export const maxAmountCents = 100_000_000_000_000

type Amount = Cents | null | undefined

export const formatBookAmount = (cents: Amount) => formatCents(cents, 'ARS')

/** Formats a debit or credit. Zero is blank, because each line has only one of them. */
export const formatBookAmountOrBlank = (cents: Amount) => (cents === 0 ? '' : formatBookAmount(cents))

/**
 * 'negative' keeps the minus sign for amounts below zero but omits it for a negative zero.
 */
const ARGENTINE_PESOS = new Intl.NumberFormat('es-AR', { style: 'currency', currency: 'ARS', signDisplay: 'negative' })

/** Formats pesos with Argentine separators, whatever the user's region is. */
export const formatArsCents = (cents: Amount) => (cents == null ? MISSING : ARGENTINE_PESOS.format(cents / 100))

/** Returns the month as text, for example "marzo 2025". */
export const periodLabel = (mes: number, anio: number) => `${monthName(anio, mes, 'es').toLowerCase()} ${anio}`

/**
 * Returns today's date on this PC, like the button "Hoy" of a date field. In the evening in Mexico, `businessToday`
 * already returns the next day.
 */
export const localToday = () => toLocalDay(new Date())

export const currentMonthRange = () => monthRange(monthOf(localToday()))

/**
 * Needs a day that starts with a four-digit year: "2025-03-14" gives 2025-01-01 to 2025-12-31.
 */
export function currentYearRange() {
  const year = localToday().slice(0, 4)
  return { desde: `${year}-01-01`, hasta: `${year}-12-31` }
}
