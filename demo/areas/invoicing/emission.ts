import { issueInvoice, recordAction } from '../../company/trade/actions/invoices.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { isBilled } from '../../company/trade/vouchers.ts'
import { deliverInvoices, recipientRecordOf } from './delivery.ts'
import type { InvoicingContext } from './invoicingContext.ts'
import { requireMayIssue } from './issuers/issuers.ts'
import { automaticMailOf, senderOf } from './senders.ts'

/**
 * Issues an invoice with `issueInvoice`, then sends the issuer's automatic mail. Also throws at once if the invoice
 * cannot be issued.
 */
export function issueAndMailInvoice({ company, session }: InvoicingContext, invoice: Invoice): Promise<Invoice> {
  const { demo } = company
  if (invoice.state !== 'review') requireMayIssue(invoice)
  return issueInvoice(company, invoice).then(() => {
    const { autoSend, ...look } = automaticMailOf(invoice.issuer, demo)
    if (!autoSend || !isBilled(invoice)) return invoice
    if (recipientRecordOf(invoice, demo).recipient && senderOf(demo, session)) deliverInvoices(company, [invoice], look)
    else recordAction(company, invoice, 'envio_factura_pendiente_configuracion')
    return invoice
  })
}
