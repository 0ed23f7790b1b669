import type { Cents } from '#locale/money.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import { currentLocale } from '#locale/regions.ts'
import { containsBarcode } from './barcodeInput.ts'

/**
 * Cents, null for an empty field, or `'invalid'` for a text that is not an allowed amount. The latter is a string so
 * that `?? 0` cannot turn it into money: check `typeof amount === 'number'` before adding or sending an amount.
 */
export type TypedAmount = Cents | null | 'invalid'

/** By default, only amounts above zero are allowed, in the region's currency. */
export type AmountRules = { allowZero?: boolean; allowNegative?: boolean; currency?: string }

type AmountError = 'amount.above_zero' | 'amount.not_zero' | 'amount.not_negative'

export function parseTypedAmount(
  text: string,
  { allowZero, allowNegative, currency }: AmountRules,
  translate: (refusal: AmountError) => string,
): { value: TypedAmount; validationMessage?: string } {
  if (!text.trim()) return { value: null }
  // Accept "12," while the user is typing "12,50", so that totals do not flicker.
  const amount = containsBarcode(text) ? '' : text.replace(/(?<=\d)[.,]$/, '')
  const { cents, error } = parseAmount(amount, currentLocale(), currency)
  if (cents === undefined) return { value: 'invalid', validationMessage: error }
  if (cents > 0 || (cents === 0 ? allowZero : allowNegative)) return { value: cents }
  const errorKey = allowZero ? 'amount.not_negative' : allowNegative ? 'amount.not_zero' : 'amount.above_zero'
  return { value: 'invalid', validationMessage: translate(errorKey) }
}
