import { asNumber } from '#base/values.ts'
import { formatMoneyWithSign, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'

type Figure = number | null | undefined

export const centsToMoney = (cents: Cents | null | undefined, currency?: string | null) =>
  typeof cents === 'number' ? formatMoneyWithSign(cents / 100, currency || 'ARS') : MISSING

/** Of an account's key, the digits that tell it from the others. */
export const cbuEnding = (cbu?: string | null) => cbu && `CBU …${cbu.slice(-4)}`

export const formatQuantity = (quantity: Figure) => (typeof quantity === 'number' ? formatNumber(quantity, 3) : MISSING)

/** A typed quantity or percentage, never money: a comma or a point is the decimal mark. Null when it is no number. */
export const parseQuantity = (text: string) => asNumber(Number(text.replace(',', '.'))) ?? null

/** "1.000" where the region writes a thousand so. `parseQuantity` gives 1 for it, and whoever wrote it must be told. */
export function looksLikeThousands(text: string) {
  const written = text.trim()
  return /^-?[1-9]\d{0,2}[.,]\d{3}$/.test(written) && formatNumber(Number(written.replace(/[.,]/, ''))) === written
}

/** In a quantity or a rate the point is always the decimal mark: whoever writes "1.450" must hear of it. */
export const thousandsWarning = (text: string) =>
  looksLikeThousands(text)
    ? `${text} se toma como ${formatQuantity(parseQuantity(text))}. Los miles van sin separador.`
    : ''

/** What a field says of a text that will not be `taken` as it reads. */
export const quantityWarning = (text: string, taken: number | null) =>
  text.trim() && taken !== parseQuantity(text)
    ? `${text.trim()} se toma como ${formatQuantity(taken)}.`
    : thousandsWarning(text)
