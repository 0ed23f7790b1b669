import { formatCents } from '#locale/formatNumbers.ts'
import type { Company } from '../../company/company.ts'
import { nextId } from '../../company/trade/blanks.ts'
import type { Delivery, Invoice } from '../../company/trade/papers.ts'
import { recordAction } from '../../company/trade/verbs/invoices.ts'
import { isBilled } from '../../company/trade/vouchers.ts'
import { refuse } from '../../demo.ts'
import { sendMail } from '../../mailbox.ts'
import { later } from '../../routes/timers.ts'
import { invoiceName } from './invoicePdf.ts'

const SENDING_MS = 2500

function recipientOf(invoice: Invoice) {
  if (!isBilled(invoice)) refuse(409, 'Solo se envían comprobantes emitidos con validez fiscal.')
  return invoice.customer.recipient ?? refuse(409, `Confirmá primero el correo de ${invoice.customer.name}.`)
}

function send(company: Company, delivery: Delivery) {
  const { invoice, recipient } = delivery
  const name = invoiceName(invoice)
  sendMail(company.demo, {
    to: [recipient.to, ...recipient.cc].join(', '),
    subject: `${name} de ${invoice.issuer.name}`,
    text: `Te enviamos el comprobante ${name} por ${formatCents(invoice.totalCents, invoice.currency)}.`,
    link: `/api/invoicing/invoices/${invoice.id}/pdf`,
  })
  delivery.state = 'sent'
  recordAction(company, invoice, 'enviar_factura')
}

/** All or none: each is queued for its customer's confirmed address, and goes out a moment later. */
export function deliverInvoices(company: Company, invoices: Invoice[]): Delivery[] {
  const { demo, trade } = company
  const at = new Date(demo.now()).toISOString()
  return invoices
    .map((invoice) => ({ invoice, recipient: structuredClone(recipientOf(invoice)) }))
    .map((addressed) => {
      const delivery: Delivery = { id: nextId('env', trade.deliveries), ...addressed, state: 'queued', at, error: '' }
      trade.deliveries.push(delivery)
      later(demo, SENDING_MS, () => send(company, delivery))
      return delivery
    })
}
