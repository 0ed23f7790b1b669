import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'

/**
 * Discards a draft on the server, where the next billing cycle would otherwise issue it. Throws if a colleague has
 * changed the draft since it was fetched.
 */
export async function discardDraft({ id = '', version }: InvoiceDraft) {
  const newest = await invoicingApi.get(id)
  if (newest.state === 'cancelled') return
  assertUnchanged(newest.version, version)
  await invoicingApi.cancel(id)
}
