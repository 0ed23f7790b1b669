import { asList, asRecord } from '#base/values.ts'
import type { InvoiceMailState } from '#core/api/invoicing/invoiceRecords.ts'
import { type Demo, refuse } from '../../../demo.ts'
import { deliverInvoices } from '../delivery.ts'
import { officeOf } from '../office.ts'
import { deliveryView } from '../views.ts'

export default function mail(demo: Demo) {
  demo.api.get('/invoicing/invoices/:id/mail', (c) => {
    const office = officeOf(demo, c)
    const invoice = office.invoice(c.req.param('id'))
    const items = office.trade.deliveries.filter((one) => one.invoice === invoice).map(deliveryView)
    const { recipient, email } = invoice.customer
    return c.json<InvoiceMailState>({ recipient, suggestedEmail: email, items: items.reverse() })
  })

  demo.api.post('/invoicing/mail/batch', async (c) => {
    const office = officeOf(demo, c, 'enviar_facturas', 'exportar')
    const { ids, confirmed } = asRecord(await c.req.json())
    const invoices = [...new Set(asList(ids))].map(office.invoice)
    if (confirmed !== true || !invoices.length) refuse(400, 'Elegí los comprobantes y confirmá el envío.')
    return c.json({ items: deliverInvoices(office.company, invoices).map(deliveryView) })
  })
}
