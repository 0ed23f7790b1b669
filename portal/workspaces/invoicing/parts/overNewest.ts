import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'

/**
 * What to save of an edited issuer, product or design: `typed` over the record as the server holds it now. The server
 * takes the whole record and knows no revision of it, so the one on screen would undo what a colleague saved meanwhile.
 */
export async function overNewest<Row extends { id?: string }>(
  shown: Row,
  typed: Partial<Row>,
  rowsOf: (setup: InvoicingSetup) => Row[],
): Promise<Row> {
  const stored = shown.id && rowsOf(await invoicingApi.setup()).find(({ id }) => id === shown.id)
  return { ...(stored || shown), ...typed }
}
