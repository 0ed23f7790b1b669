import { currencySigns } from './formatNumbers.ts'
import { pickByLanguage, screenLanguage } from './language.ts'
import type { Cents } from './money.ts'
import { currentLocale, currentRegion } from './regions.ts'

type ParsedAmount = { cents: Cents; error?: undefined } | { cents?: undefined; error: string }

/**
 * A sign, "$" with a possible minus after it, the whole part, and a last separator with one or two digits, which is
 * always the decimal one.
 */
const AMOUNT = /^([+-]?)(?:\$\s*(-?))?([\d.,\s]*?)(?:([.,])(\d{1,2}))?$/

/** Cached, because a long form parses all its amounts again on every keystroke. */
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
 * Replaces the currency's own sign by "$", as in "S/ 1,234.50", which users copy from our tables. The sign of another
 * currency stays, so that the amount is rejected. Finding the signs takes long, so this is used only for text that
 * cannot be parsed without it.
 */
function replaceOwnCurrencySymbol(text: string, currency: string) {
  const sign = currencySigns(currency).find((each) => text.includes(each))
  return sign ? text.replace(sign, () => '$') : text
}

function parseCents(text: string, locale: string, currency: string): number | undefined {
  const typed = text.trim()
  // A tab separates several cells of a spreadsheet. Any other space may separate thousands.
  if (typed.includes('\t')) return undefined
  const [, sign, signAfter, whole = '', decimalMark, decimals = ''] =
    AMOUNT.exec(typed) ?? AMOUNT.exec(replaceOwnCurrencySymbol(typed, currency)) ?? []
  if (!whole && !decimals) return undefined
  // If there is a decimal separator, the other character can only separate thousands. Otherwise the region decides.
  const thousands = decimalMark ? (decimalMark === '.' ? ',' : '.') : thousandsSeparator(locale)
  if (!new RegExp(String.raw`^(\d*|[1-9]\d{0,2}([${thousands}\s]\d{3})+)$`).test(whole)) return undefined
  const cents = Number(whole.replace(/\D/g, '') + decimals.padEnd(2, '0'))
  if (!Number.isSafeInteger(cents)) return undefined
  return (sign === '-' || signAfter) && cents ? -cents : cents
}

/**
 * Parses an amount of money as users type it, by default in the region's currency. Text that cannot be parsed is
 * rejected and never becomes 0.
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
