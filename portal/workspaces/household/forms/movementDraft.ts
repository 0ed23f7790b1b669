/*
 * Defines the draft of a new movement and converts it into the request body. `MovementDrawer`
 * creates the draft, and checks the title and amount before calling `toMovementBody`, which does
 * not check them again.
 */
import type { MovementForm } from '#core/api/personalFinance.ts'
import type { PersonalMovement } from '#core/api/personalFinanceRecords.ts'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import type { Cents } from '#locale/money.ts'

/**
 * Each value must exist in `CATEGORIES` under the same kind.
 */
export const FIRST_CATEGORY = { expense: 'Alimentación', income: 'Sueldo' }

/** The fields to clear after a save. The others are likely to be the same for the next movement. */
export const CLEARED_AFTER_SAVE = {
  title: '',
  amount: null as TypedAmount,
  instalments: 1 as number | null | undefined,
  notes: '',
}

export const createBlankMovement = (date: string, currency: string) => ({
  ...CLEARED_AFTER_SAVE,
  kind: 'expense' as PersonalMovement['kind'],
  date,
  currency,
  category: FIRST_CATEGORY.expense,
  paymentMethod: 'debito',
  cardName: '',
})

export type MovementDraft = ReturnType<typeof createBlankMovement>

export const isCardPurchase = ({ kind, paymentMethod }: MovementDraft) =>
  kind === 'expense' && paymentMethod === 'credito'

/**
 * For a card purchase, 0 or an empty count becomes 1 through `||`, and -2 becomes 1 through
 * `Math.max`. The card name depends only on the payment method, so an income by credit keeps it.
 */
export function toMovementBody(draft: MovementDraft, amountCents: Cents): MovementForm {
  const { kind, date, category, paymentMethod, currency } = draft
  return {
    kind,
    date,
    title: draft.title.trim(),
    category,
    paymentMethod,
    cardName: paymentMethod === 'credito' ? draft.cardName.trim() : '',
    amountCents,
    currency,
    installmentsTotal: isCardPurchase(draft) ? Math.max(1, draft.instalments || 1) : 1,
    notes: draft.notes.trim(),
  }
}
