import { currencySymbolsAndCodes } from './formatNumbers.ts'
import { pickByLanguage, screenLanguage } from './language.ts'
import type { Cents } from './money.ts'
import { currentLocale, currentRegion } from './regions.ts'

type ParsedAmount = { cents: Cents; error?: undefined } | { cents?: undefined; error: string }

/**
 * Matches a sign, "$" with an optional minus, the whole part and the decimals. If one or two digits follow the last
 * separator, they are the decimals.
 */
const AMOUNT = /^([+-]?)(?:\$\s*(-?))?([\d.,\s]*?)(?:([.,])(\d{1,2}))?$/

/** A cache, because a long form parses all its amounts again at every keystroke. */
const cachedSeparators = new Map<string, string>()

function thousandsSeparator(locale: string): string {
  const separator =
    cachedSeparators.get(locale) ??
    new Intl.NumberFormat(locale).formatToParts(1_000_000).find(({ type }) => type === 'group')?.value ??
    '.'
  cachedSeparators.set(locale, separator)
  return separator
}

/**
 * Replaces the symbol of `currency` by "$", as in "S/ 1,234.50", which users copy from our tables. Keeps other symbols,
 * so that amounts in another currency are rejected. Call this only if parsing has failed, because it is slow.
 */
function replaceOwnCurrencySymbol(text: string, currency: string) {
  const sign = currencySymbolsAndCodes(currency).find((each) => text.includes(each))
  return sign ? text.replace(sign, () => '$') : text
}

function parseCents(text: string, locale: string, currency: string): number | undefined {
  const typed = text.trim()
  // A tab separates several cells of a spreadsheet. Any other space may separate thousands.
  if (typed.includes('\t')) return undefined
  const [, sign, signAfter, whole = '', decimalMark, decimals = ''] =
    AMOUNT.exec(typed) ?? AMOUNT.exec(replaceOwnCurrencySymbol(typed, currency)) ?? []
  if (!whole && !decimals) return undefined
  // If "." separates the decimals, "," separates thousands, and vice versa. Without decimals, the region decides which
  // of them separates thousands.
  const thousands = decimalMark ? (decimalMark === '.' ? ',' : '.') : thousandsSeparator(locale)
  if (!new RegExp(String.raw`^(\d*|[1-9]\d{0,2}([${thousands}\s]\d{3})+)$`).test(whole)) return undefined
  const cents = Number(whole.replace(/\D/g, '') + decimals.padEnd(2, '0'))
  if (!Number.isSafeInteger(cents)) return undefined
  return (sign === '-' || signAfter) && cents ? -cents : cents
}

/**
 * Parses an amount of money as users type it. By default, the currency is that of the region. For invalid text, returns
 * an error and never 0.
 */
export function parseAmount(text: string, locale = currentLocale(), currency = currentRegion().moneda): ParsedAmount {
  const cents = parseCents(text, locale, currency)
  if (cents !== undefined) return { cents }
  const example = (12_345.67).toLocaleString(locale)
  return {
    error: pickByLanguage(
      screenLanguage(),
      `Escribí el importe así: ${example} (hasta dos decimales).`,
      `Write the amount like this: ${example} (up to two decimals).`,
      `Escreva o valor assim: ${example} (até duas casas decimais).`,
    ),
  }
}
