import { isDeepStrictEqual } from 'node:util'
import { asList } from '#base/values.ts'
import type { InvoiceMailState } from '#core/api/invoicing/invoiceRecords.ts'
import { recordAction } from '../../../company/trade/actions/invoices.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { addresseeOf, deliverInvoices, dispatch } from '../delivery.ts'
import { checkConfirmed, checkedAddress, checkedLook } from '../mailInput.ts'
import { type Office, officeOf } from '../office.ts'
import { needSender } from '../senders.ts'
import { deliveryView } from '../views.ts'

const deliveriesOf = ({ trade }: Office, invoice: Invoice) => trade.deliveries.filter((one) => one.invoice === invoice)

export default function mail(demo: Demo) {
  async function sending(c: DemoContext) {
    const office = officeOf(demo, c, 'enviar_facturas', 'exportar')
    const sent = await parseBody(c)
    checkConfirmed(sent)
    needSender(demo, office.session)
    return { office, sent }
  }

  demo.api.get('/invoicing/invoices/:id/mail', (c) => {
    const office = officeOf(demo, c)
    const invoice = office.invoice(c.req.param('id'))
    const items = deliveriesOf(office, invoice).map(deliveryView).reverse()
    const { recipient } = addresseeOf(invoice, demo)
    return c.json<InvoiceMailState>({ recipient, suggestedEmail: invoice.customer.email, items })
  })

  demo.api.put('/invoicing/invoices/:id/recipient', async (c) => {
    const office = officeOf(demo, c, 'enviar_facturas')
    const sent = await parseBody(c)
    const invoice = office.invoice(c.req.param('id'))
    checkConfirmed(sent)
    const recipient = { to: checkedAddress(sent.to), cc: asList(sent.cc).map(checkedAddress) }
    addresseeOf(invoice, demo).recipient = recipient
    recordAction(office.company, invoice, 'configurar_destinatario_factura')
    return c.json(recipient)
  })

  demo.api.post('/invoicing/invoices/:id/mail', async (c) => {
    const { office, sent } = await sending(c)
    const invoice = office.invoice(c.req.param('id'))
    if (
      deliveriesOf(office, invoice).some(({ recipient }) =>
        isDeepStrictEqual(recipient, addresseeOf(invoice, demo).recipient),
      )
    ) {
      rejectRequest(409, 'Este comprobante ya tiene un envío para ese destinatario.')
    }
    return c.json({
      items: deliverInvoices(office.company, [invoice], checkedLook(office.company, sent)).map(deliveryView),
    })
  })

  demo.api.post('/invoicing/invoices/:id/mail/:delivery/retry', async (c) => {
    const { office, sent } = await sending(c)
    const delivery =
      deliveriesOf(office, office.invoice(c.req.param('id'))).find(({ id }) => id === c.req.param('delivery')) ??
      rejectRequest(404, 'No encontramos ese envío.')
    if (!['failed', 'review', 'cancelled'].includes(delivery.state))
      rejectRequest(409, 'Ese envío ya salió o está en camino.')
    if (delivery.state === 'review' && sent.checkedSent !== true)
      rejectRequest(400, 'Revisá Enviados antes de reenviarlo.')
    void dispatch(office.company, delivery, true)
    return c.json(deliveryView(delivery))
  })

  demo.api.post('/invoicing/mail/batch', async (c) => {
    const { office, sent } = await sending(c)
    const invoices = [...new Set(asList(sent.ids))].map(office.invoice)
    if (!invoices.length) rejectRequest(400, 'Elegí los comprobantes que querés enviar.')
    return c.json({ items: deliverInvoices(office.company, invoices).map(deliveryView) })
  })
}
