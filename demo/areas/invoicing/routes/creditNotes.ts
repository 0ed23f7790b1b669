import { asList, asNumber, asText } from '#base/values.ts'
import { isBilled } from '../../../company/trade/vouchers.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { createNoteDraft, WHOLE_BP } from '../drafts.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { invoiceView } from '../views.ts'

export default function addCreditNoteRoutes(demo: Demo) {
  demo.api.post('/invoicing/credit-notes/batch', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    const body = await parseBody(c)
    const reason = asText(body.reason).trim() || rejectRequest(400, 'Escribí el motivo de la nota de crédito.')
    const bp = asNumber(body.percentBp) ?? 0
    if (bp < 1 || bp > WHOLE_BP) rejectRequest(400, 'El porcentaje tiene que estar entre 0,01 y 100.')

    const created: object[] = []
    const failed: object[] = []
    for (const invoiceId of new Set(asList(body.invoiceIds))) {
      const invoice = context.findInvoice(invoiceId)
      if (invoice && isBilled(invoice) && !invoice.associated) {
        created.push(invoiceView(createNoteDraft(context, invoice, 'credit', reason, bp)))
      } else failed.push({ invoiceId, error: 'Solo se puede hacer una nota de crédito de una factura ya emitida.' })
    }
    return c.json({ created, failed })
  })
}
