import type { OpenDocument } from '#core/api/currentAccountRecords.ts'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'

export const METHODS = ['transferencia', 'efectivo', 'cheque', 'mercadopago', 'otro'] as const

/** `documentId` is missing while nothing has been chosen, and empty for "on account". */
type Values = { documentId?: string; cents: TypedAmount; date: string; method: string; reference: string }

/**
 * It never holds a document that is not open: a settled one gives way to the first that is. An amount that nobody typed
 * is what its document still owes, and none while the account is being read: it may be the balance from before a payment.
 * `onSettled` is called while drawing, so it may only set the caller's own state.
 */
export function usePaymentDraft(
  open: OpenDocument[],
  isReading: boolean,
  today: string,
  options: { asks: boolean; busy: boolean; shown?: string[] },
  onSettled: () => void,
) {
  const blank: Values = { cents: null, date: today, method: METHODS[0], reference: '' }
  const draft = useDraft(blank, { ...options, presets: ['date'] })
  const { documentId, cents } = draft.values
  const find = (id?: string) => open.find((document) => document.id === id)
  const wholeOf = (document?: OpenDocument) => ({
    documentId: document?.id,
    cents: document && !isReading ? Math.round(document.saldo * 100) : null,
  })

  const chosen = find(documentId)
  const isSettled = documentId && !chosen
  if (isSettled) onSettled()
  const proposal = wholeOf(chosen ?? open[0])
  const isNew = isSettled || (documentId === undefined && proposal.documentId)
  // Another document may have taken a settled one's place before its payment was dealt with here.
  const isTyped = documentId === draft.base.documentId && !Object.is(cents, draft.base.cents)
  const isOutdated = chosen && !isTyped && !Object.is(draft.base.cents, proposal.cents)
  if (isNew || isOutdated) draft.fill(proposal)

  return { ...draft, choose: (id: string) => draft.fill(id ? wholeOf(find(id)) : { documentId: '' }) }
}

export type PaymentDraft = ReturnType<typeof usePaymentDraft>
