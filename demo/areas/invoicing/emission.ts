import { issueInvoice, recordAction } from '../../company/trade/actions/invoices.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { isBilled } from '../../company/trade/vouchers.ts'
import { addresseeOf, deliverInvoices } from './delivery.ts'
import { checkMayIssue } from './issuers/issuers.ts'
import type { Office } from './office.ts'
import { automaticMailOf, senderOf } from './senders.ts'

/**
 * Calls `issueInvoice`, and then sends the issuer's automatic mail. Also throws at once or resolves with the outcome.
 */
export function emitInvoice({ company, session }: Office, invoice: Invoice): Promise<Invoice> {
  const { demo } = company
  if (invoice.state !== 'review') checkMayIssue(invoice)
  return issueInvoice(company, invoice).then(() => {
    const { autoSend, ...look } = automaticMailOf(invoice.issuer, demo)
    if (!autoSend || !isBilled(invoice)) return invoice
    if (addresseeOf(invoice, demo).recipient && senderOf(demo, session)) deliverInvoices(company, [invoice], look)
    else recordAction(company, invoice, 'envio_factura_pendiente_configuracion')
    return invoice
  })
}
