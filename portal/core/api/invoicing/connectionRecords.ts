// Connections to a company's own systems, which send their sales to the server.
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

/** The signing `key` is returned only once, when it is created. */
export type ApiConnectionAccess = { key: string; url: string }

export type SavedConnection = { connection: ApiConnection; key?: string }

/**
 * A document that the server received from a connected system. `state` is `queued` while it waits, and `review` if a
 * user must check it first. Any other value means that it has its voucher.
 */
export type ApiEvent = {
  reference: string
  state: string
  invoiceState?: InvoiceState
  invoiceId?: string
  receivedAt: string
  error?: string
}
