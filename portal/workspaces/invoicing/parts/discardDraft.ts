import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'

/** Else the next billing cycle issues it. One that has another version by now is somebody's work. */
export async function discardDraft({ id = '', version }: InvoiceDraft) {
  const now = await invoicingApi.get(id)
  if (now.state === 'cancelled') return
  assertUnchanged(now.version, version)
  await invoicingApi.cancel(id)
}
