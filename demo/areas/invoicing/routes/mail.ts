import { isDeepStrictEqual } from 'node:util'
import { asList } from '#base/values.ts'
import type { InvoiceMailState } from '#core/api/invoicing/invoiceRecords.ts'
import { logInvoiceAction } from '../../../company/trade/actions/invoices.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { deliverInvoices, recipientRecordOf, simulateDelivery } from '../delivery.ts'
import { type InvoicingContext, invoicingContext } from '../invoicingContext.ts'
import { parseMailAddress, parseMailOptions, requireConfirmation } from '../mailInput.ts'
import { requireSender } from '../senders.ts'
import { deliveryView } from '../views.ts'

const deliveriesOf = ({ trade }: InvoicingContext, invoice: Invoice) =>
  trade.deliveries.filter((delivery) => delivery.invoice === invoice)

export default function addInvoiceMailRoutes(demo: Demo) {
  async function parseSendRequest(c: DemoContext) {
    const context = invoicingContext(demo, c, 'enviar_facturas', 'exportar')
    const sent = await parseBody(c)
    requireConfirmation(sent)
    requireSender(demo, context.session)
    return { context, sent }
  }

  demo.api.get('/invoicing/invoices/:id/mail', (c) => {
    const context = invoicingContext(demo, c)
    const invoice = context.invoice(c.req.param('id'))
    const items = deliveriesOf(context, invoice).map(deliveryView).reverse()
    const { recipient } = recipientRecordOf(invoice, demo)
    return c.json<InvoiceMailState>({ recipient, suggestedEmail: invoice.customer.email, items })
  })

  demo.api.put('/invoicing/invoices/:id/recipient', async (c) => {
    const context = invoicingContext(demo, c, 'enviar_facturas')
    const sent = await parseBody(c)
    const invoice = context.invoice(c.req.param('id'))
    requireConfirmation(sent)
    const recipient = { to: parseMailAddress(sent.to), cc: asList(sent.cc).map(parseMailAddress) }
    recipientRecordOf(invoice, demo).recipient = recipient
    logInvoiceAction(context.company, invoice, 'configurar_destinatario_factura')
    return c.json(recipient)
  })

  demo.api.post('/invoicing/invoices/:id/mail', async (c) => {
    const { context, sent } = await parseSendRequest(c)
    const invoice = context.invoice(c.req.param('id'))
    if (
      deliveriesOf(context, invoice).some(({ recipient }) =>
        isDeepStrictEqual(recipient, recipientRecordOf(invoice, demo).recipient),
      )
    ) {
      rejectRequest(409, 'Ya hay un envío de este comprobante a ese correo.')
    }
    return c.json({
      items: deliverInvoices(context.company, [invoice], parseMailOptions(context.company, sent)).map(deliveryView),
    })
  })

  demo.api.post('/invoicing/invoices/:id/mail/:delivery/retry', async (c) => {
    const { context, sent } = await parseSendRequest(c)
    const delivery =
      deliveriesOf(context, context.invoice(c.req.param('id'))).find(({ id }) => id === c.req.param('delivery')) ??
      rejectRequest(404, 'No encontramos ese envío.')
    if (!['failed', 'review', 'cancelled'].includes(delivery.state))
      rejectRequest(409, 'Ese envío ya salió o está en camino.')
    if (delivery.state === 'review' && sent.checkedSent !== true)
      rejectRequest(400, 'Antes de mandarlo de nuevo, fijate en «Enviados» si ya salió.')
    void simulateDelivery(context.company, delivery, true)
    return c.json(deliveryView(delivery))
  })

  demo.api.post('/invoicing/mail/batch', async (c) => {
    const { context, sent } = await parseSendRequest(c)
    const invoices = [...new Set(asList(sent.ids))].map(context.invoice)
    if (!invoices.length) rejectRequest(400, 'Elegí los comprobantes que querés enviar.')
    return c.json({ items: deliverInvoices(context.company, invoices).map(deliveryView) })
  })
}
