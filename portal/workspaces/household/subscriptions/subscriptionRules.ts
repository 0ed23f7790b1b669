import { clamp } from '#base/values.ts'
import type { MovementForm } from '#core/api/personalFinance.ts'
import type { PersonalSubscription } from '#core/api/personalFinanceRecords.ts'

/**
 * Returns the expense that records a subscription's payment in a month. Its day is at most the 28th, which every month
 * has.
 */
export function toPaymentMovement(subscription: PersonalSubscription, month: string): MovementForm {
  const { title, category, amountCents, currency, billingDay } = subscription
  const day = String(clamp(Math.trunc(billingDay) || 1, 1, 28)).padStart(2, '0')
  const paymentMethod = subscription.paymentMethod || 'credito'
  return { kind: 'expense', date: `${month}-${day}`, title, category, paymentMethod, amountCents, currency }
}
