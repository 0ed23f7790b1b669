import { asNumber } from '#base/values.ts'
import { formatMoneyWithSymbol, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'

type Figure = number | null | undefined

export const centsToMoney = (cents: Cents | null | undefined, currency?: string | null) =>
  typeof cents === 'number' ? formatMoneyWithSymbol(cents / 100, currency || 'ARS') : MISSING

/** Returns "CBU …1234", which is enough to recognize one of several bank accounts. */
export const cbuEnding = (cbu?: string | null) => cbu && `CBU …${cbu.slice(-4)}`

export const formatQuantity = (quantity: Figure) => (typeof quantity === 'number' ? formatNumber(quantity, 3) : MISSING)

/**
 * Parses a typed quantity or percentage ("3,5 %"), but never money: both a comma and a point are decimal marks. Returns 0
 * for an empty text, and null for any other text that is not a number.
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

/** Returns the warning for texts like "1.450": in a quantity or rate, the point is always a decimal mark. */
export const thousandsWarning = (text: string) =>
  looksLikeThousands(text)
    ? `${text} se toma como ${formatQuantity(parseQuantity(text))}. Si son miles, escribilos sin separador.`
    : ''

/** Returns the warning if the form will send another number (`sentQuantity`) than the typed text seems to say. */
export const quantityWarning = (text: string, sentQuantity: number | null) =>
  text.trim() && sentQuantity !== parseQuantity(text)
    ? `${text.trim()} se toma como ${formatQuantity(sentQuantity)}.`
    : thousandsWarning(text)
