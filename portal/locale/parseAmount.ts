import { currencySign } from './formatNumbers.ts'
import { pickByLanguage, screenLanguage } from './language.ts'
import type { Cents } from './money.ts'
import { currentLocale, currentRegion } from './regions.ts'

type ParsedAmount = { cents: Cents; error?: undefined } | { cents?: undefined; error: string }

/** Sign, "$" with its own minus, the whole part, and a last mark with one or two digits, which is always the decimal one. */
const AMOUNT = /^([+-]?)(?:\$\s*(-?))?([\d.,\s]*?)(?:([.,])(\d{1,2}))?$/

/** Kept, because a long form reads all its amounts again on every key. */
const groupMarks = new Map<string, string>()

function groupMark(locale: string): string {
  const mark =
    groupMarks.get(locale) ??
    new Intl.NumberFormat(locale).formatToParts(1_000_000).find(({ type }) => type === 'group')?.value ??
    '.'
  groupMarks.set(locale, mark)
  return mark
}

/**
 * "S/ 1,234.50" is copied from one of our tables. The sign of any other currency stays, and is refused. Finding ours
 * takes longer than all the rest, so it is looked for only in what is no amount as it stands.
 */
const withoutOwnSign = (text: string) => text.replace(currencySign(currentRegion().moneda), () => '$')

function parseCents(text: string, locale: string): number | undefined {
  const typed = text.trim()
  // Several cells of a spreadsheet. Any other blank may stand between the thousands.
  if (typed.includes('\t')) return undefined
  const [, sign, signAfter, whole = '', decimalMark, decimals = ''] =
    AMOUNT.exec(typed) ?? AMOUNT.exec(withoutOwnSign(typed)) ?? []
  if (!whole && !decimals) return undefined
  // Beside a decimal mark the other mark can only group; without one, the region decides.
  const group = decimalMark ? (decimalMark === '.' ? ',' : '.') : groupMark(locale)
  if (!new RegExp(String.raw`^(\d*|[1-9]\d{0,2}([${group}\s]\d{3})+)$`).test(whole)) return undefined
  const cents = Number(whole.replace(/\D/g, '') + decimals.padEnd(2, '0'))
  if (!Number.isSafeInteger(cents)) return undefined
  return (sign === '-' || signAfter) && cents ? -cents : cents
}

/** An amount of money as a person types it. What cannot be read is refused: nothing unreadable becomes 0. */
export function parseAmount(text: string, locale = currentLocale()): ParsedAmount {
  const cents = parseCents(text, locale)
  if (cents !== undefined) return { cents }
  const example = (12_345.67).toLocaleString(locale)
  return {
    error: pickByLanguage(
      screenLanguage(),
      `Escribí el importe como ${example}, con dos decimales como máximo.`,
      `Write the amount like ${example}, with at most two decimals.`,
      `Escreva o valor como ${example}, com no máximo duas casas decimais.`,
    ),
  }
}
