import type { ApiEvent } from '#core/api/invoicing/connectionRecords.ts'
import type { InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'

const LABELS_BY_INVOICE_STATE: Record<InvoiceState, string> = {
  draft: 'Borrador',
  queued: 'En emisión',
  processing: 'En emisión',
  issued: 'Emitido',
  review: 'Comprobando con ARCA',
  rejected: 'Para revisar',
  cancelled: 'Descartado',
}

/**
 * Returns the label for a received document: its own state while it is queued or in review, and afterwards the state of
 * its voucher.
 */
export function apiEventStateLabel({ state, invoiceState }: Pick<ApiEvent, 'state' | 'invoiceState'>): string {
  if (state === 'review') return 'Para revisar'
  if (state === 'queued') return 'Recibido'
  return LABELS_BY_INVOICE_STATE[invoiceState ?? 'draft'] ?? 'Recibido'
}
