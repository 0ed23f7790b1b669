import { useState } from 'react'
import { endSentence } from '#base/text.ts'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { RetryLink } from '../../shared/page/Notices.tsx'
import { Warning } from '../parts/Warning.tsx'
import { forgetInterrupted, interruptedInvoices } from './interrupted.ts'

/** Offers what an interruption has left unsaved. */
export function InterruptedInvoices({ onContinue }: { onContinue: (record: InvoiceDraft) => Promise<boolean> }) {
  const [kept, setKept] = useState(interruptedInvoices)

  function discard(key: string) {
    forgetInterrupted(key)
    setKept(interruptedInvoices())
  }
  const resume = async (key: string, record: InvoiceDraft) => (await onContinue(record)) && forgetInterrupted(key)

  return kept.map(({ key, record }) => (
    <Warning key={key} role="status">
      {endSentence(`Quedó un comprobante sin guardar${record.customer?.name ? ` para ${record.customer.name}` : ''}`)}
      <RetryLink onClick={() => resume(key, record)}>Seguir editándolo</RetryLink>
      <RetryLink onClick={() => discard(key)}>Descartarlo</RetryLink>
    </Warning>
  ))
}
