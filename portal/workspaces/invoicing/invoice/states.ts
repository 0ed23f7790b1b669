import type { Invoice, InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'

/** The label of each state, in the order in which the select shows them. */
export const INVOICE_STATE_LABELS: Record<InvoiceState, string> = {
  draft: 'Borrador',
  queued: 'Pendiente de emisión',
  processing: 'Confirmando con ARCA',
  issued: 'Emitido',
  rejected: 'Revisá los datos',
  review: 'Comprobando con ARCA',
  cancelled: 'Descartado',
}

/** The plural label of each state, for use with a count. */
export const INVOICE_COUNT_LABELS: Record<InvoiceState, string> = {
  draft: 'Borradores',
  queued: 'Pendientes',
  processing: 'Confirmando',
  issued: 'Emitidos',
  rejected: 'Con aviso',
  review: 'En revisión',
  cancelled: 'Descartados',
}

type StateFields = Pick<Invoice, 'state' | 'totals'>

/** Whether the draft lacks data, so that the server could not compute its total. */
export const isIncompleteDraft = ({ state, totals }: StateFields) =>
  state === 'draft' && totals !== undefined && totals.totalCents == null

export const invoiceStateLabel = (invoice: StateFields): string =>
  isIncompleteDraft(invoice) ? 'Borrador incompleto' : (INVOICE_STATE_LABELS[invoice.state] ?? invoice.state)

export const isEditable = ({ state }: Invoice) => state === 'draft' || state === 'rejected'

export const countInvoicesInState = (
  states: Array<{ state: string; count: number }> | undefined,
  state: InvoiceState,
) => states?.find((entry) => entry.state === state)?.count ?? 0

export const isTestInvoice = ({ issuerSnapshot, issuerId }: Partial<Invoice>, issuers: Issuer[]) =>
  (issuerSnapshot?.mode ?? issuers.find(({ id }) => id === issuerId)?.mode) === 'homologation'

/**
 * Whether the invoice is real and can be mailed or credited in bulk. Checks the snapshot from when it was issued,
 * because the issuer may have switched from test mode to production since.
 */
export const isIssuedInProduction = ({ state, issuerSnapshot }: Invoice) =>
  state === 'issued' && issuerSnapshot?.mode === 'production'

export function pickSendableInvoices(invoices: readonly Invoice[], ids: Iterable<string>): Invoice[] {
  const picked = new Set(ids)
  return invoices.filter((invoice) => picked.has(invoice.id) && isIssuedInProduction(invoice))
}
