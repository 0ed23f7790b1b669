import type { OpenDocument } from '#core/api/currentAccountRecords.ts'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'

export const METHODS = ['transferencia', 'efectivo', 'cheque', 'mercadopago', 'otro'] as const

/** `documentId` is missing while nothing has been chosen, and empty for "on account". */
type Values = { documentId?: string; cents: TypedAmount; date: string; method: string; reference: string }

const wholeOf = (document?: OpenDocument) => ({
  documentId: document?.id,
  cents: document ? Math.round(document.saldo * 100) : null,
})

/**
 * It never holds a document that is not open: a settled one gives way to the first that is, with its balance.
 * `onSettled` is called while drawing, so it may only set the caller's own state.
 */
export function usePaymentDraft(open: OpenDocument[], today: string, asks: boolean, onSettled: () => void) {
  const draft = useDraft<Values>({ cents: null, date: today, method: METHODS[0], reference: '' }, { asks })
  const { documentId, cents } = draft.values
  const find = (id: string) => open.find((document) => document.id === id)
  const isSettled = documentId && !find(documentId)
  if (isSettled) onSettled()
  if (isSettled || (documentId === undefined && open[0]?.id)) draft.fill(wholeOf(open[0]))

  const choose = (id: string) => draft.fill(id ? wholeOf(find(id)) : { documentId: '' })
  /** When the form opens again: of an invoice that was paid in part, less may be left than the last amount. */
  function fitToBalance() {
    const left = documentId ? wholeOf(find(documentId)).cents : null
    if (documentId && left !== null && typeof cents === 'number' && cents > left) choose(documentId)
  }
  return { ...draft, choose, fitToBalance }
}

export type PaymentDraft = ReturnType<typeof usePaymentDraft>
