import { formatNumber } from './formatNumbers.ts'
import { getLanguage, pickByLanguage } from './language.ts'
import { currentLocale } from './regions.ts'

export type ParsedAmount = { cents: number; error?: undefined } | { cents?: undefined; error: string }

/** Sign, currency symbol, the whole part, and a last mark with one or two digits, which is always the decimal one. */
const AMOUNT = /^([+-]?)(?:R?\$\s*)?([\d.,\s]*?)(?:([.,])(\d{1,2}))?$/

function groupMark(): string {
  const parts = new Intl.NumberFormat(currentLocale()).formatToParts(1_000_000)
  return parts.find(({ type }) => type === 'group')?.value ?? '.'
}

function readCents(text: string): number | undefined {
  const [, sign, whole = '', decimalMark, decimals = ''] = AMOUNT.exec(text.trim()) ?? []
  if (!whole && !decimals) return undefined
  // Beside a decimal mark the other mark can only group; without one, the region decides.
  const group = decimalMark ? (decimalMark === '.' ? ',' : '.') : groupMark()
  if (!new RegExp(String.raw`^(\d*|[1-9]\d{0,2}([${group}\s]\d{3})+)$`).test(whole)) return undefined
  const cents = Number(whole.replace(/\D/g, '') + decimals.padEnd(2, '0'))
  if (!Number.isSafeInteger(cents)) return undefined
  return sign === '-' && cents ? -cents : cents
}

/** An amount of money as a person types it. What cannot be read is refused: nothing unreadable becomes 0. */
export function parseAmount(text: string): ParsedAmount {
  const cents = readCents(text)
  if (cents !== undefined) return { cents }
  const example = formatNumber(12_345.67, 2)
  return {
    error: pickByLanguage(
      getLanguage(),
      `Escribí el importe como ${example}, con dos decimales como máximo.`,
      `Write the amount like ${example}, with at most two decimals.`,
      `Escreva o valor como ${example}, com no máximo duas casas decimais.`,
    ),
  }
}
