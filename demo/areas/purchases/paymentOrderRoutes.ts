import { asList, asText } from '#base/values.ts'
import { BANK_BATCH_FORMATS } from '#workspaces/purchases/labels.ts'
import type { Demo } from '../../demo.ts'
import { findById, requireKeyOf } from '../../routes/requestValues.ts'
import { bankBatch, certificate } from './documents.ts'
import { paymentOrderRow } from './paymentOrders.ts'
import { type Reading, readRequest, writeRequest } from './requests.ts'
import { paymentOrdersOf } from './seed.ts'
import { createPaymentOrder, STEPS, takeStep } from './steps.ts'
import { rowsFromLast } from './views.ts'

export function paymentOrderRoutes(demo: Demo) {
  const { api } = demo
  const listed = ({ owned, company }: Reading) => owned(paymentOrdersOf(company, demo))
  const named = (request: Reading, id: unknown) => findById(listed(request), id, 'esa orden de pago')

  api.get('/purchases/ordenes-pago', (c) =>
    c.json({ ordenesPago: rowsFromLast(c, listed(readRequest(demo, c)), paymentOrderRow) }),
  )

  api.post('/purchases/ordenes-pago', async (c) =>
    c.json({ ordenPago: paymentOrderRow(createPaymentOrder(await writeRequest(demo, c))) }),
  )

  for (const [name, step] of Object.entries(STEPS)) {
    api.post(`/purchases/ordenes-pago/:id/${name}`, async (c) => {
      const request = await writeRequest(demo, c, step.needs)
      return c.json({ ordenPago: paymentOrderRow(takeStep(step, named(request, c.req.param('id')), request)) })
    })
  }

  api.post('/purchases/ordenes-pago/lote-bancario', async (c) => {
    const request = await writeRequest(demo, c, 'exportar')
    const { paymentOrderIds, formato, cbuOrigen } = request.body
    const orders = [...new Set(asList(paymentOrderIds))].map((id) => named(request, id))
    const format = requireKeyOf(BANK_BATCH_FORMATS, formato, 'Elegí el formato del lote.')
    return c.json({ lote: bankBatch(orders, { company: request.company, format, origin: asText(cbuOrigen) }) })
  })

  api.get('/purchases/ordenes-pago/:id/retenciones/:withholding/certificado', (c) => {
    const request = readRequest(demo, c)
    return c.html(certificate(request.company, named(request, c.req.param('id')), c.req.param('withholding')))
  })
}
