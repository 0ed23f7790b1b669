// A company's own systems, which push their sales to the server.
import type { InvoiceState } from './invoiceRecords.ts'

/** A new connection has no `id`. Without `autoEmit` its sales become drafts. */
export type ConnectionTerms = {
  id?: string
  name: string
  issuerId: string
  voucherType: number
  active: boolean
  autoEmit: boolean
}

export type ApiConnection = ConnectionTerms & { id: string; url: string }

/** The signing `key` comes only in the answer that issued it. */
export type ApiConnectionAccess = { key: string; url: string }

export type SavedConnection = { connection: ApiConnection; key?: string }

/** One received document. In the `state` `queued` it waits, in `review` it is held; otherwise it has its voucher. */
export type ApiEvent = {
  reference: string
  state: string
  invoiceState?: InvoiceState
  invoiceId?: string
  receivedAt: string
  error?: string
}
