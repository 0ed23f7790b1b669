import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { interruptedWork } from '#kit/unsaved/interrupted.ts'
import { areRows } from '../../shared/checked.ts'
import type { InterruptedKind } from '../../shared/forms/InterruptedWork.tsx'

const START = 'factura:'

/** `corrects` as in `useInvoiceWays`: such a note is kept as the server prepared it, too (`untyped`). */
export type KeptInvoice = InvoiceDraft & { corrects?: string; untyped?: boolean }

/** A request key names its invoice. */
export const interruptionOf = (requestKey: string) => START + requestKey

export const INTERRUPTED_INVOICES: InterruptedKind<KeptInvoice> = {
  read: () =>
    interruptedWork(START).flatMap(({ id, record }) => {
      const work = record as KeptInvoice
      return areRows(work.items) && areRows(work.taxes) ? { id, work } : []
    }),
  tell: ({ customer }) => `Quedó un comprobante sin guardar${customer?.name ? ` para ${customer.name}` : ''}`,
  resumeLabel: 'Seguir editándolo',
}
