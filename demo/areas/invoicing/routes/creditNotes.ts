import { asList, asNumber, asText } from '#base/values.ts'
import { isBilled } from '../../../company/trade/vouchers.ts'
import { type Demo, refuse } from '../../../demo.ts'
import { sentBody } from '../../../routes/sentValues.ts'
import { draftNote, WHOLE_BP } from '../drafts.ts'
import { officeOf } from '../office.ts'
import { invoiceView } from '../views.ts'

export default function creditNotes(demo: Demo) {
  demo.api.post('/invoicing/credit-notes/batch', async (c) => {
    const office = officeOf(demo, c, 'editar_datos')
    const body = await sentBody(c)
    const reason = asText(body.reason).trim() || refuse(400, 'Escribí el motivo de la nota de crédito.')
    const bp = asNumber(body.percentBp) ?? 0
    if (bp < 1 || bp > WHOLE_BP) refuse(400, 'El porcentaje tiene que estar entre 0,01 y 100.')

    const created: object[] = []
    const failed: object[] = []
    for (const invoiceId of new Set(asList(body.invoiceIds))) {
      const invoice = office.findInvoice(invoiceId)
      if (invoice && isBilled(invoice) && !invoice.associated) {
        created.push(invoiceView(draftNote(office, invoice, 'credit', reason, bp)))
      } else failed.push({ invoiceId, error: 'Una nota de crédito corrige una factura emitida.' })
    }
    return c.json({ created, failed })
  })
}
