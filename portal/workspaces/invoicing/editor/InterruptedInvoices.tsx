/*
 * Lists the invoices that were left unsaved and lets the user resume or discard each. The list is
 * read on mounting and again after a discard, so the discarded entry disappears at once.
 */
import { useState } from 'react'
import { endSentence } from '#base/text.ts'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { forgetInterrupted } from '../../shared/forms/interrupted.ts'
import { RetryLink } from '../../shared/page/Notices.tsx'
import { Warning } from '../parts/Warning.tsx'
import { interruptedInvoices } from './interrupted.ts'

/** Offers what an interruption has left unsaved. */
export function InterruptedInvoices({ onContinue }: { onContinue: (record: InvoiceDraft) => Promise<boolean> }) {
  const [kept, setKept] = useState(interruptedInvoices)

  function discard(id: string) {
    forgetInterrupted(id)
    setKept(interruptedInvoices())
  }
  // The entry is forgotten only after `onContinue` has resolved to true. If it resolves to false
  // or fails, the entry remains and can be resumed later.
  const resume = async (id: string, invoice: InvoiceDraft) => (await onContinue(invoice)) && forgetInterrupted(id)

  return kept.map(({ id, invoice }) => (
    <Warning key={id} role="status">
      {endSentence(`Quedó un comprobante sin guardar${invoice.customer?.name ? ` para ${invoice.customer.name}` : ''}`)}
      <RetryLink onClick={() => resume(id, invoice)}>Seguir editándolo</RetryLink>
      <RetryLink onClick={() => discard(id)}>Descartarlo</RetryLink>
    </Warning>
  ))
}
