import { useEffect, useState } from 'react'
import type { OpenDocument } from '#core/api/currentAccountRecords.ts'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'

export const SUPPORTED_PAYMENT_METHODS = ['transferencia', 'efectivo', 'cheque', 'mercadopago', 'otro'] as const

/** `documentId` is undefined until a document is selected, and empty for a payment on account. */
type Values = { documentId?: string; cents: TypedAmount; date: string; method: string; reference: string }

/**
 * Holds the values of the payment form, and proposes the balance of the selected document as the amount. If that
 * document is settled, selects the next one and calls `onSettled`. This happens during rendering, so `onSettled` may
 * only set the caller's own state.
 */
export function usePaymentDraft(
  openDocuments: OpenDocument[],
  isFetching: boolean,
  today: string,
  { isVisible, ...options }: { isVisible: boolean; busy: boolean; relatedData?: string[] },
  onSettled: () => void,
) {
  const blank: Values = { cents: null, date: today, method: SUPPORTED_PAYMENT_METHODS[0], reference: '' }
  const [hasProposal, setHasProposal] = useState(false)
  const draft = useDraft(blank, { ...options, warnOnLeave: isVisible, hasProposal, presets: ['date'] })
  const { documentId, cents } = draft.values
  // During a refetch the amount is empty, because the balance may be outdated. Keep `hasProposal` true, because the
  // user may already have seen a proposed amount.
  useEffect(() => setHasProposal((had) => isVisible && (had || cents !== null)), [isVisible, cents])
  const findDocument = (id?: string) => openDocuments.find((document) => document.id === id)
  const fullPayment = (document?: OpenDocument) => ({
    documentId: document?.id,
    cents: document && !isFetching ? Math.round(document.saldo * 100) : null,
  })

  const chosen = findDocument(documentId)
  const isSettled = documentId && !chosen
  if (isSettled) onSettled()
  const proposal = fullPayment(chosen ?? openDocuments[0])
  const isNew = isSettled || (documentId === undefined && proposal.documentId)
  // After a payment, the next document is selected, but `base` may still belong to the settled one. The amounts then
  // differ although the user has typed nothing.
  const isTyped = documentId === draft.base.documentId && !Object.is(cents, draft.base.cents)
  const isOutdated = chosen && !isTyped && !Object.is(draft.base.cents, proposal.cents)
  if (isNew || isOutdated) draft.fill(proposal)

  /** Selects a document with its balance, or a payment on account. An amount that the user has typed is kept. */
  function choose(id: string) {
    draft.fill(id ? fullPayment(findDocument(id)) : { documentId: '' })
    if (isTyped && cents !== null) draft.change({ cents })
  }
  return { ...draft, choose }
}

export type PaymentDraft = ReturnType<typeof usePaymentDraft>
