import { issueInvoice, logInvoiceAction } from '../../company/trade/actions/invoices.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { isBilled } from '../../company/trade/vouchers.ts'
import { deliverInvoices, recipientRecordOf } from './delivery.ts'
import type { InvoicingContext } from './invoicingContext.ts'
import { requireIssuableInvoice } from './issuers/issuers.ts'
import { automaticMailOf, senderAddressOf } from './senders.ts'

/**
 * Issues an invoice with `issueInvoice`, then sends the issuer's automatic mail. If the invoice may not be issued,
 * throws at once and not in the promise, because some requests do not wait for ARCA.
 */
export function issueAndMailInvoice({ company, session }: InvoicingContext, invoice: Invoice): Promise<Invoice> {
  const { demo } = company
  if (invoice.state !== 'review') requireIssuableInvoice(invoice)
  return issueInvoice(company, invoice).then(() => {
    const { autoSend, ...look } = automaticMailOf(invoice.issuer, demo)
    if (!autoSend || !isBilled(invoice)) return invoice
    if (recipientRecordOf(invoice, demo).recipient && senderAddressOf(demo, session))
      deliverInvoices(company, [invoice], look)
    else logInvoiceAction(company, invoice, 'envio_factura_pendiente_configuracion')
    return invoice
  })
}
