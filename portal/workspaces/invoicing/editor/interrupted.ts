import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { areRows } from '../../shared/checked.ts'
import { interruptedWork } from '../../shared/forms/interrupted.ts'

const START = 'factura:'

/** A request key names its invoice. */
export const interruptionOf = (requestKey: string) => START + requestKey

export const interruptedInvoices = () =>
  interruptedWork(START).flatMap(({ id, record }) => {
    const invoice = record as InvoiceDraft
    return areRows(invoice.items) && areRows(invoice.taxes) ? { id, invoice } : []
  })
