import type { MailRecipient } from '#core/api/invoicing/invoiceRecords.ts'
import { path, withQuery } from '#core/api/path.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Company } from '../../company/company.ts'
import { logInvoiceAction } from '../../company/trade/actions/invoices.ts'
import { nextId } from '../../company/trade/newRecords.ts'
import type { Delivery, Invoice } from '../../company/trade/transactions.ts'
import { isBilled } from '../../company/trade/vouchers.ts'
import { type Demo, rejectRequest, statePerOwner } from '../../demo.ts'
import { sendMail } from '../../mailbox.ts'
import { pause } from '../../routes/timers.ts'
import { invoiceName } from './invoicePdf.ts'

const STEP_MS = 900
export const PENDING_STATES: Array<Delivery['state']> = ['queued', 'preparing', 'processing']

const invoiceRecipientOf = statePerOwner((_: Invoice): { recipient: MailRecipient | null } => ({ recipient: null }))

/**
 * Returns the record that stores an invoice's `recipient`: its customer, or the invoice itself for final consumers, who
 * all share one customer record.
 */
export const recipientRecordOf = (invoice: Invoice, demo: Demo) =>
  invoice.customer.id ? invoice.customer : invoiceRecipientOf(invoice, demo)

function requireRecipient(invoice: Invoice, demo: Demo) {
  if (!isBilled(invoice)) rejectRequest(409, 'Solo se envían comprobantes emitidos con validez fiscal.')
  return (
    recipientRecordOf(invoice, demo).recipient ??
    rejectRequest(409, `Confirmá primero el correo de ${invoice.customer.name}.`)
  )
}

function sendDelivery(company: Company, delivery: Delivery) {
  const { invoice, recipient, mailOptions } = delivery
  const name = invoiceName(invoice)
  const summary = `Te enviamos el comprobante ${name} por ${formatCents(invoice.totalCents, invoice.currency)}.`
  sendMail(company.demo, {
    to: [recipient.to, ...recipient.cc].join(', '),
    subject: `${name} de ${invoice.issuer.name}`,
    text: `${summary}\n\n${mailOptions?.note ?? ''}`.trim(),
    link: withQuery(path`/api/invoicing/invoices/${invoice.id}/pdf`, { design: mailOptions?.designId }),
  })
  Object.assign(delivery, { state: 'sent', status: 'delivered' })
  logInvoiceAction(company, invoice, 'enviar_factura')
}

/**
 * Simulates the delivery of a mail. `rebota@` always bounces, and `revisar@` ends in `review` until it is tried again.
 */
export async function simulateDelivery(company: Company, delivery: Delivery, isRetry = false) {
  Object.assign(delivery, { error: '', status: undefined, at: company.demo.timestamp() })
  logInvoiceAction(company, delivery.invoice, isRetry ? 'reintentar_envio_factura' : 'preparar_envio_factura')
  for (const state of PENDING_STATES) {
    delivery.state = state
    await pause(company.demo, STEP_MS)
    if (delivery.state !== state) return
  }
  const { to } = delivery.recipient
  if (to.startsWith('rebota@')) {
    Object.assign(delivery, { state: 'failed', status: 'bounced', error: 'Esa casilla no existe.' })
  } else if (to.startsWith('revisar@') && !isRetry) {
    Object.assign(delivery, {
      state: 'review',
      error: 'No sabemos si el correo salió. Fijate en «Enviados» antes de mandarlo de nuevo.',
    })
  } else sendDelivery(company, delivery)
}

/** Queues all invoices for their confirmed addresses, or none if one is missing. They are sent a moment later. */
export function deliverInvoices(
  company: Company,
  invoices: Invoice[],
  mailOptions?: Delivery['mailOptions'],
): Delivery[] {
  const { deliveries } = company.trade
  return invoices
    .map((invoice) => ({ invoice, recipient: structuredClone(requireRecipient(invoice, company.demo)) }))
    .map((addressed) => {
      const delivery: Delivery = {
        id: nextId('env', deliveries),
        ...addressed,
        mailOptions,
        state: 'queued',
        at: '',
        error: '',
      }
      deliveries.push(delivery)
      void simulateDelivery(company, delivery)
      return delivery
    })
}
