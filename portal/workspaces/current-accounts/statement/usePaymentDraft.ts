import { useEffect, useState } from 'react'
import type { OpenDocument } from '#core/api/currentAccountRecords.ts'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'

export const METHODS = ['transferencia', 'efectivo', 'cheque', 'mercadopago', 'otro'] as const

/** `documentId` is undefined until a document is selected, and empty for a payment on account. */
type Values = { documentId?: string; cents: TypedAmount; date: string; method: string; reference: string }

/**
 * The values of the payment form. If the selected document has been settled, the first open one replaces it. Until the
 * user types an amount, it is the document's balance, or empty during a refetch, when the balance may be outdated.
 * `onSettled` is called during rendering, so it may only set the caller's own state.
 */
export function usePaymentDraft(
  open: OpenDocument[],
  isFetching: boolean,
  today: string,
  { isVisible, ...options }: { isVisible: boolean; busy: boolean; relatedData?: string[] },
  onSettled: () => void,
) {
  const blank: Values = { cents: null, date: today, method: METHODS[0], reference: '' }
  const [hasProposal, setHasProposal] = useState(false)
  const draft = useDraft(blank, { ...options, warnOnLeave: isVisible, hasProposal, presets: ['date'] })
  const { documentId, cents } = draft.values
  // The amount is empty during a refetch, but the user may already have seen one.
  useEffect(() => setHasProposal((had) => isVisible && (had || cents !== null)), [isVisible, cents])
  const findDocument = (id?: string) => open.find((document) => document.id === id)
  const fullPayment = (document?: OpenDocument) => ({
    documentId: document?.id,
    cents: document && !isFetching ? Math.round(document.saldo * 100) : null,
  })

  const chosen = findDocument(documentId)
  const isSettled = documentId && !chosen
  if (isSettled) onSettled()
  const proposal = fullPayment(chosen ?? open[0])
  const isNew = isSettled || (documentId === undefined && proposal.documentId)
  // After a payment, `base` may still hold the settled document although the next one is already selected. Nobody has
  // typed an amount for that one.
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
