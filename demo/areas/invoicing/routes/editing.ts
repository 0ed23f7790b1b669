import { discardInvoice } from '../../../company/trade/actions/invoices.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { requireCurrentVersion, runOnce } from '../../../routes/writes.ts'
import { designOf, formatOf } from '../designs.ts'
import { draftNote, quotationOn, saveDraft } from '../drafts.ts'
import { emitInvoice } from '../emission.ts'
import { checkConfirmed } from '../mailInput.ts'
import { officeOf } from '../office.ts'
import { invoiceView } from '../views.ts'

export default function editing(demo: Demo) {
  demo.api.post('/invoicing/invoices', async (c) => {
    const office = officeOf(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    const invoice = runOnce(office.session.organisation, sent.requestKey, () => saveDraft(office, sent))
    return c.json(invoiceView(invoice))
  })

  demo.api.put('/invoicing/invoices/:id', async (c) => {
    const office = officeOf(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    const stored = office.invoice(c.req.param('id'))
    requireCurrentVersion(stored, sent.version)
    return c.json(invoiceView(saveDraft(office, sent, stored)))
  })

  demo.api.delete('/invoicing/invoices/:id', (c) => {
    const office = officeOf(demo, c, 'editar_datos')
    return c.json(invoiceView(discardInvoice(office.company, office.invoice(c.req.param('id')))))
  })

  demo.api.post('/invoicing/invoices/:id/emit', async (c) => {
    const office = officeOf(demo, c, 'emitir_facturas')
    const sent = await parseBody(c)
    const invoice = office.invoice(c.req.param('id'))
    checkConfirmed(sent)
    requireCurrentVersion(invoice, sent.version)
    const design = designOf(office.company, sent.designId) ?? formatOf(office.company, invoice.issuer)
    void emitInvoice(office, invoice)
    invoice.details.designId = design?.id
    return c.json(invoiceView(invoice))
  })

  demo.api.post('/invoicing/invoices/:id/review', (c) => {
    const office = officeOf(demo, c, 'emitir_facturas')
    const invoice = office.invoice(c.req.param('id'))
    if (invoice.state !== 'review') rejectRequest(409, 'Ese comprobante no tiene una emisión por comprobar.')
    void emitInvoice(office, invoice)
    return c.json(invoiceView(invoice))
  })

  demo.api.post('/invoicing/invoices/:id/note', async (c) => {
    const office = officeOf(demo, c, 'editar_datos')
    const { kind } = await parseBody(c)
    if (kind !== 'credit' && kind !== 'debit') rejectRequest(400, 'Elegí una nota de crédito o de débito.')
    return c.json(invoiceView(draftNote(office, office.invoice(c.req.param('id')), kind)))
  })

  demo.api.get('/invoicing/issuers/:id/quotation', (c) => {
    officeOf(demo, c).issuer(c.req.param('id'))
    return c.json(quotationOn(c.req.query('date') ?? ''))
  })
}
