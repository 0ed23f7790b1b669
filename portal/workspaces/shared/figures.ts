import { asNumber } from '#base/values.ts'
import { formatMoneyWithSymbol, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'

type Figure = number | null | undefined

export const centsToMoney = (cents: Cents | null | undefined, currency?: string | null) =>
  typeof cents === 'number' ? formatMoneyWithSymbol(cents / 100, currency || 'ARS') : MISSING

/** Returns "CBU …1234", which is enough to recognize one of several bank accounts. */
export const formatCbuEnding = (cbu?: string | null) => cbu && `CBU …${cbu.slice(-4)}`

export const formatQuantity = (quantity: Figure) => (typeof quantity === 'number' ? formatNumber(quantity, 3) : MISSING)

/**
 * Parses a typed quantity or percentage ("3,5 %"). Never use this for money, because both a comma and a point are
 * decimal marks. Returns 0 for an empty text, and null for any other text that is not a number.
 */
export const parseQuantity = (text: string) =>
  asNumber(Number(text.replace(',', '.').replace(/(\d)\s*%\s*$/, '$1'))) ?? null

/**
 * Returns whether a text like "1.000" is how the region formats a thousand. `parseQuantity` returns 1 for it, so the
 * user must be warned.
 */
export function looksLikeThousands(text: string) {
  const written = text.trim()
  return /^-?[1-9]\d{0,2}[.,]\d{3}$/.test(written) && formatNumber(Number(written.replace(/[.,]/, ''))) === written
}

/** Returns a warning for a text like "1.450", because the point in a quantity or rate is always a decimal mark. */
export const thousandsWarning = (text: string) =>
  looksLikeThousands(text)
    ? `${text} se toma como ${formatQuantity(parseQuantity(text))}. Si son miles, escribilos sin separador.`
    : ''

/**
 * Returns a warning if the number that the form will send (`sentQuantity`) is not the one that the user seems to have
 * typed.
 */
export const quantityWarning = (text: string, sentQuantity: number | null) =>
  text.trim() && sentQuantity !== parseQuantity(text)
    ? `${text.trim()} se toma como ${formatQuantity(sentQuantity)}.`
    : thousandsWarning(text)
