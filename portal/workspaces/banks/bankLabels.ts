import type { BalanceStamp, BanksData } from '#core/api/bankRecords.ts'
import { formatDate, formatDateOrEmpty } from '#locale/formatDates.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { currentLocale } from '#locale/regions.ts'
import { pluralize } from '../shared/pluralize.ts'

const CURRENCY_NAMES = new Map([
  ['ARS', 'Pesos'],
  ['USD', 'Dólares'],
])

export const currencyLabel = (code: string) => CURRENCY_NAMES.get(code) ?? code

export const formatAccountCount = (count: number) => pluralize(count, 'cuenta', 'cuentas')
export const formatMovementCount = (count: number) => pluralize(count, 'movimiento', 'movimientos')

export const formatPeriod = ({ desde, hasta }: Partial<BanksData['periodo']>, separator = '—') =>
  `${formatDate(desde)} ${separator} ${formatDate(hasta)}`

export const formatBalance = (cents: Cents | null | undefined, currency: string, missing = 'Sin saldo informado') =>
  formatCents(cents, currency, missing)

export function formatSignedBalance(cents: Cents | null | undefined, currency: string, missing = 'Sin importe') {
  if (cents == null || !Number.isFinite(cents)) return missing
  const sign = cents < 0 ? '-' : '+'
  return (cents ? sign : '') + formatCents(Math.abs(cents), currency)
}

function parseTimestamp(timestamp: string | null | undefined) {
  const instant = new Date(timestamp ?? '')
  return Number.isNaN(instant.getTime()) ? undefined : instant
}

/** Returns "18/06 · 09:40", or only the date if the time is unknown, or an empty text. */
export function formatUpdatedAt({ actualizadoEn, fechaSaldo }: BalanceStamp) {
  const instant = parseTimestamp(actualizadoEn)
  if (!instant) return formatDateOrEmpty(fechaSaldo)
  const day = instant.toLocaleDateString(currentLocale(), { day: '2-digit', month: '2-digit' })
  // Some regions format the day and the month without leading zeros, even with `2-digit`.
  return `${day.replace(/\b\d\b/g, '0$&')} · ${instant.toTimeString().slice(0, 5)}`
}

export const formatFullTimestamp = (timestamp: string | null | undefined) =>
  parseTimestamp(timestamp)?.toLocaleString(currentLocale(), { hourCycle: 'h23' })
