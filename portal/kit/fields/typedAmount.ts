import type { Cents } from '#locale/money.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import { holdsBarcode } from './scannedCode.ts'

/**
 * Cents, null for an empty box, or `'invalid'` for a text that is no allowed amount. The last is a word so that no
 * `?? 0` can turn it into money: ask `typeof amount === 'number'` before adding or sending.
 */
export type TypedAmount = Cents | null | 'invalid'

/** Without them, only amounts above zero are allowed. */
export type AmountRules = { allowZero?: boolean; allowNegative?: boolean }

type Refusal = 'amount.above_zero' | 'amount.not_zero' | 'amount.not_negative'

export function readTypedAmount(
  text: string,
  { allowZero, allowNegative }: AmountRules,
  say: (refusal: Refusal) => string,
): { value: TypedAmount; complaint?: string } {
  if (!text.trim()) return { value: null }
  // "12," is on its way to "12,50": totals that follow the typing must not blink at the mark.
  const { cents, error } = parseAmount(holdsBarcode(text) ? '' : text.replace(/(?<=\d)[.,]$/, ''))
  if (cents === undefined) return { value: 'invalid', complaint: error }
  if (cents > 0 || (cents === 0 ? allowZero : allowNegative)) return { value: cents }
  const refusal = allowZero ? 'amount.not_negative' : allowNegative ? 'amount.not_zero' : 'amount.above_zero'
  return { value: 'invalid', complaint: say(refusal) }
}
