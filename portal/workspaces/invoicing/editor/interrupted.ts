// Invoices whose typing was cut short where nobody could be asked: a lost session, a reload, a closed window.
import { useEffect, useEffectEvent } from 'react'
import { asRecord, parseJson } from '#base/values.ts'
import { draftIdsFrom, loadDraft, saveDraft } from '#conversations/drafts.ts'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { departureStore } from '#kit/topbar/departure.ts'
import { areRows } from '../../shared/checked.ts'

/** They lie among the drafts of the chat, so they leave with their user and wait with their company. */
const START = 'factura:'

export const forgetInterrupted = (key: string) => saveDraft(START + key, '')

export const interruptedInvoices = () =>
  draftIdsFrom(START).flatMap((id) => {
    const record = asRecord(parseJson(loadDraft(id))) as InvoiceDraft
    return areRows(record.items) && areRows(record.taxes) ? { key: id.slice(START.length), record } : []
  })

/** `unsaved` answers with the invoice if it would be lost now. Its request key names it. */
export function useKeepInterrupted(key: string, unsaved: () => InvoiceDraft | undefined) {
  const keep = useEffectEvent(() => {
    const record = unsaved()
    if (record) saveDraft(START + key, JSON.stringify(record))
  })
  useEffect(() => {
    // The way back may find the page as it was, with the editor open.
    const resume = () => forgetInterrupted(key)
    addEventListener('pagehide', keep)
    addEventListener('pageshow', resume)
    return () => {
      removeEventListener('pagehide', keep)
      removeEventListener('pageshow', resume)
      if (departureStore.get()?.of === 'session') keep()
    }
  }, [key])
}
