import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { interruptedWork } from '#kit/fields/interrupted.ts'
import { areRows } from '../../shared/checked.ts'
import type { InterruptedKind } from '../../shared/forms/InterruptedWork.tsx'

const START = 'factura:'

/** A request key names its invoice. */
export const interruptionOf = (requestKey: string) => START + requestKey

export const INTERRUPTED_INVOICES: InterruptedKind<InvoiceDraft> = {
  read: () =>
    interruptedWork(START).flatMap(({ id, record }) => {
      const work = record as InvoiceDraft
      return areRows(work.items) && areRows(work.taxes) ? { id, work } : []
    }),
  tell: ({ customer }) => `Quedó un comprobante sin guardar${customer?.name ? ` para ${customer.name}` : ''}`,
  resumeLabel: 'Seguir editándolo',
}
