import { asText } from '#base/values.ts'
import type { Cents, Units } from './money.ts'
import { currentLocale, currentRegion } from './regions.ts'

/** Shown in place of a missing value. */
export const MISSING = '—'

const formatters = new Map<string, Intl.NumberFormat>()

/** Returns a formatter from the cache. Creating a formatter is slow, and tables format thousands of amounts. */
function getCachedFormatter(
  kind: string,
  options: Intl.NumberFormatOptions,
  locale = currentLocale(),
): Intl.NumberFormat {
  const key = `${locale}|${kind}`
  let cached = formatters.get(key)
  if (!cached) {
    cached = new Intl.NumberFormat(locale, options)
    formatters.set(key, cached)
  }
  return cached
}

const TWO_DECIMALS = { minimumFractionDigits: 2, maximumFractionDigits: 2, signDisplay: 'negative' } as const

/** Formats an amount. The region's own currency is shown with its symbol, every other one with its code. */
export function formatMoney(amount: Units | null | undefined, currency?: string | null, fallback = MISSING): string {
  if (typeof amount !== 'number' || !Number.isFinite(amount)) return fallback
  const ownCurrency = currentRegion().moneda
  const code = asText(currency).trim().toUpperCase() || ownCurrency
  if (!/^[A-Z]{3}$/.test(code)) return `${currency} ${getCachedFormatter('plain', TWO_DECIMALS).format(amount)}`
  const currencyDisplay = code === ownCurrency ? 'symbol' : 'code'
  return getCachedFormatter(`${ownCurrency}|${code}`, {
    ...TWO_DECIMALS,
    style: 'currency',
    currency: code,
    currencyDisplay,
  }).format(amount)
}

export function formatCents(cents: Cents | null | undefined, currency?: string | null, fallback = MISSING): string {
  return formatMoney(cents == null ? cents : cents / 100, currency, fallback)
}

/**
 * Formats an amount with the symbol of its currency, such as "US$". `formatMoney` shows foreign currencies with their
 * code, such as "USD".
 */
export function formatMoneyWithSymbol(amount: Units, currency: string): string {
  if (!Number.isFinite(amount) || !/^[A-Z]{3}$/i.test(currency)) return formatMoney(amount, currency)
  return getCachedFormatter(`sign|${currency}`, { ...TWO_DECIMALS, style: 'currency', currency }).format(amount)
}

/** Formats an amount as users type it, such as "1.234,50". `parseAmount` can parse the result. */
export const formatCentsForInput = (cents: Cents) => getCachedFormatter('plain', TWO_DECIMALS).format(cents / 100)

/** Formats a number as users type it, such as "1250,5". */
export const formatNumberForInput = (value: number, maximumFractionDigits = 6) =>
  getCachedFormatter(`typed|${maximumFractionDigits}`, { useGrouping: false, maximumFractionDigits }).format(value)

const removeZeroDigits = (formattedZero: string) => formattedZero.replace(/0[.,]00/, '').trim()

/** Returns the symbol or code that `formatMoney` shows beside an amount, such as "$" or "USD". */
export const currencySymbol = (currency: string) => removeZeroDigits(formatMoney(0, currency))

/** Returns all symbols and codes that our tables show beside an amount of this currency, such as "USD" and "US$". */
export const currencySymbolsAndCodes = (currency: string) => [
  currencySymbol(currency),
  removeZeroDigits(formatMoneyWithSymbol(0, currency)),
]

/** Formats an exchange rate in the region's own currency, with up to six decimals, such as "$17.8345". */
export function formatExchangeRate(rate: number): string {
  if (!Number.isFinite(rate)) return MISSING
  const { moneda: currency } = currentRegion()
  const decimals = { minimumFractionDigits: 2, maximumFractionDigits: 6 }
  return getCachedFormatter(`rate|${currency}`, { ...decimals, style: 'currency', currency }).format(rate)
}

export function formatCompact(value: number, maximumFractionDigits = 1, locale?: string): string {
  if (!Number.isFinite(value)) return MISSING
  const text = getCachedFormatter(
    `compact|${maximumFractionDigits}`,
    { notation: 'compact', maximumFractionDigits },
    locale,
  )
  // In some Spanish-speaking regions, the browser writes "9 K" but "12 k". Always write "k".
  return text.format(value).replace(/(?<=\s)K$/, 'k')
}

/** Formats a count or a measure, with the separators of the region or of another locale. */
export function formatNumber(value: number, maximumFractionDigits = 0, locale?: string): string {
  if (!Number.isFinite(value)) return MISSING
  return getCachedFormatter(`number|${maximumFractionDigits}`, { maximumFractionDigits }, locale).format(value)
}

/** Formats a value that is already a percentage: 12.5 becomes "12,50 %". */
export function formatPercent(value: number | null | undefined, digits = 2): string {
  if (typeof value !== 'number' || !Number.isFinite(value)) return MISSING
  const fixed = { minimumFractionDigits: digits, maximumFractionDigits: digits, signDisplay: 'negative' } as const
  return `${getCachedFormatter(`fixed|${digits}`, fixed).format(value)} %`
}

/** Formats a number of bytes, such as "1023 B", "48 KB" or "1,5 MB". */
export function formatFileSize(bytes: number, locale = currentLocale()): string {
  if (bytes < 1024) return `${bytes} B`
  if (bytes < 1024 ** 2) return `${Math.round(bytes / 1024)} KB`
  return `${(bytes / 1024 ** 2).toLocaleString(locale, { maximumFractionDigits: 1 })} MB`
}
