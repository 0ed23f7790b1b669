import type { Cents } from '#locale/money.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import { currentLocale } from '#locale/regions.ts'
import { containsBarcode } from './barcodeInput.ts'

/**
 * An amount in cents, null for an empty field, or `'invalid'` for any other text. Before adding or sending an amount,
 * check `typeof amount === 'number'`. `'invalid'` is a text, so that `?? 0` cannot turn it into money.
 */
export type TypedAmount = Cents | null | 'invalid'

/** Which amounts are valid. By default, these are amounts above zero in the region's currency. */
export type AmountRules = { allowZero?: boolean; allowNegative?: boolean; currency?: string }

type AmountError = 'amount.above_zero' | 'amount.not_zero' | 'amount.not_negative'

export function parseTypedAmount(
  text: string,
  { allowZero, allowNegative, currency }: AmountRules,
  translate: (errorKey: AmountError) => string,
): { value: TypedAmount; validationMessage?: string } {
  if (!text.trim()) return { value: null }
  // Accept "12,", because the user may be typing "12,50". Otherwise totals would flicker.
  const amount = containsBarcode(text) ? '' : text.replace(/(?<=\d)[.,]$/, '')
  const { cents, error } = parseAmount(amount, currentLocale(), currency)
  if (cents === undefined) return { value: 'invalid', validationMessage: error }
  if (cents > 0 || (cents === 0 ? allowZero : allowNegative)) return { value: cents }
  const errorKey = allowZero ? 'amount.not_negative' : allowNegative ? 'amount.not_zero' : 'amount.above_zero'
  return { value: 'invalid', validationMessage: translate(errorKey) }
}
