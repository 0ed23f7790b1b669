import { discardInvoice } from '../../../company/trade/actions/invoices.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { requireCurrentVersion, runOnce } from '../../../routes/writes.ts'
import { defaultDesignOf, findUsableDesign } from '../designs.ts'
import { createNoteDraft, exchangeRateOn, saveInvoiceDraft } from '../drafts.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { issueAndMailInvoice } from '../issueAndMailInvoice.ts'
import { requireConfirmation } from '../mailInput.ts'
import { invoiceView } from '../views.ts'

export default function addInvoiceEditingRoutes(demo: Demo) {
  demo.api.post('/invoicing/invoices', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    const invoice = runOnce(context.session.organization, sent.requestKey, () => saveInvoiceDraft(context, sent))
    return c.json(invoiceView(invoice))
  })

  demo.api.put('/invoicing/invoices/:id', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    const stored = context.invoice(c.req.param('id'))
    requireCurrentVersion(stored, sent.version)
    return c.json(invoiceView(saveInvoiceDraft(context, sent, stored)))
  })

  demo.api.delete('/invoicing/invoices/:id', (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    return c.json(invoiceView(discardInvoice(context.company, context.invoice(c.req.param('id')))))
  })

  demo.api.post('/invoicing/invoices/:id/emit', async (c) => {
    const context = invoicingContext(demo, c, 'emitir_facturas')
    const sent = await parseBody(c)
    const invoice = context.invoice(c.req.param('id'))
    requireConfirmation(sent)
    requireCurrentVersion(invoice, sent.version)
    const design = findUsableDesign(context.company, sent.designId) ?? defaultDesignOf(context.company, invoice.issuer)
    void issueAndMailInvoice(context, invoice)
    invoice.details.designId = design?.id
    return c.json(invoiceView(invoice))
  })

  demo.api.post('/invoicing/invoices/:id/review', (c) => {
    const context = invoicingContext(demo, c, 'emitir_facturas')
    const invoice = context.invoice(c.req.param('id'))
    if (invoice.state !== 'review') rejectRequest(409, 'Ese comprobante no tiene una emisión por comprobar.')
    void issueAndMailInvoice(context, invoice)
    return c.json(invoiceView(invoice))
  })

  demo.api.post('/invoicing/invoices/:id/note', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    const { kind } = await parseBody(c)
    if (kind !== 'credit' && kind !== 'debit') rejectRequest(400, 'Elegí una nota de crédito o de débito.')
    return c.json(invoiceView(createNoteDraft(context, context.invoice(c.req.param('id')), kind)))
  })

  demo.api.get('/invoicing/issuers/:id/quotation', (c) => {
    invoicingContext(demo, c).issuer(c.req.param('id'))
    return c.json(exchangeRateOn(c.req.query('date') ?? ''))
  })
}
