import { asList, asRecord } from '#base/values.ts'
import type { AgingReport } from '#core/api/invoicing/collectionRecords.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { applyCollections } from '../collectionBatch.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { agingByCurrency } from '../receivables.ts'

export default function addInvoiceCollectionRoutes(demo: Demo) {
  demo.api.get('/invoicing/aging', (c) => {
    const asOfDate = demo.today()
    return c.json<AgingReport>({
      asOfDate,
      byCurrency: agingByCurrency(invoicingContext(demo, c).invoices(), asOfDate),
    })
  })

  demo.api.post('/invoicing/collections/batch', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    const rows = asList((await parseBody(c)).rows).map(asRecord)
    if (!rows.length) rejectRequest(400, 'El lote no tiene filas.')
    return c.json(applyCollections(context, rows))
  })
}
