import { asText } from '#base/values.ts'
import type { Cents, Units } from './money.ts'
import { currentLocale, currentRegion } from './regions.ts'

export const MISSING = '—'

const formatters = new Map<string, Intl.NumberFormat>()

/** Building a formatter costs far more than using one, and tables format thousands of amounts. */
function formatter(kind: string, options: Intl.NumberFormatOptions, locale = currentLocale()): Intl.NumberFormat {
  const key = `${locale}|${kind}`
  let known = formatters.get(key)
  if (!known) {
    known = new Intl.NumberFormat(locale, options)
    formatters.set(key, known)
  }
  return known
}

const TWO_DECIMALS = { minimumFractionDigits: 2, maximumFractionDigits: 2, signDisplay: 'negative' } as const

/** The company's own currency shows its symbol, every other one its code. */
export function formatMoney(amount: Units | null | undefined, currency?: string | null, fallback = MISSING): string {
  if (typeof amount !== 'number' || !Number.isFinite(amount)) return fallback
  const own = currentRegion().moneda
  const code = asText(currency).trim().toUpperCase() || own
  if (!/^[A-Z]{3}$/.test(code)) return `${currency} ${formatter('plain', TWO_DECIMALS).format(amount)}`
  const currencyDisplay = code === own ? 'symbol' : 'code'
  return formatter(`${own}|${code}`, { ...TWO_DECIMALS, style: 'currency', currency: code, currencyDisplay }).format(
    amount,
  )
}

export function formatCents(cents: Cents | null | undefined, currency?: string | null, fallback = MISSING): string {
  return formatMoney(cents == null ? cents : cents / 100, currency, fallback)
}

/** Every currency with the sign that the region gives it ("US$"), where `formatMoney` writes a foreign one's code. */
export function formatMoneyWithSign(amount: Units, currency: string): string {
  if (!Number.isFinite(amount) || !/^[A-Z]{3}$/i.test(currency)) return formatMoney(amount, currency)
  return formatter(`sign|${currency}`, { ...TWO_DECIMALS, style: 'currency', currency }).format(amount)
}

/** "1.234,50": an amount as people type it, which `parseAmount` reads back. */
export const formatTypedCents = (cents: Cents) => formatter('plain', TWO_DECIMALS).format(cents / 100)

/** "1250,5": a plain number as people type it. */
export const formatTypedNumber = (value: number) =>
  formatter('typed', { useGrouping: false, maximumFractionDigits: 6 }).format(value)

/** What `formatMoney` writes beside the digits: "$", "USD". */
export const currencySign = (currency: string) =>
  formatMoney(0, currency)
    .replace(/0[.,]00/, '')
    .trim()

export function formatCompact(value: number, maximumFractionDigits = 1, locale?: string): string {
  if (!Number.isFinite(value)) return MISSING
  const text = formatter(`compact|${maximumFractionDigits}`, { notation: 'compact', maximumFractionDigits }, locale)
  // The Spanish of some regions has "9 K" beside "12 k".
  return text.format(value).replace(/(?<=\s)K$/, 'k')
}

/** A count or a measure, grouped as the region writes it, or as another locale does. */
export function formatNumber(value: number, maximumFractionDigits = 0, locale?: string): string {
  if (!Number.isFinite(value)) return MISSING
  return formatter(`number|${maximumFractionDigits}`, { maximumFractionDigits }, locale).format(value)
}

/** Of a value that is a percentage already: 12.5 gives "12,50 %". */
export function formatPercent(value: number | null | undefined, digits = 2): string {
  if (typeof value !== 'number' || !Number.isFinite(value)) return MISSING
  const fixed = { minimumFractionDigits: digits, maximumFractionDigits: digits, signDisplay: 'negative' } as const
  return `${formatter(`fixed|${digits}`, fixed).format(value)} %`
}

/** "1023 B", "48 KB", "1,5 MB". */
export function formatFileSize(bytes: number, locale = currentLocale()): string {
  if (bytes < 1024) return `${bytes} B`
  if (bytes < 1024 ** 2) return `${Math.round(bytes / 1024)} KB`
  return `${(bytes / 1024 ** 2).toLocaleString(locale, { maximumFractionDigits: 1 })} MB`
}
