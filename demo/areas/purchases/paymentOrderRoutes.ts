import { asList, asText } from '#base/values.ts'
import { BANK_BATCH_FORMATS } from '#workspaces/purchases/labels.ts'
import type { Demo } from '../../demo.ts'
import { findById, requireKeyOf } from '../../routes/requestValues.ts'
import { createBankBatch, renderWithholdingCertificate } from './documents.ts'
import { paymentOrderRow } from './paymentOrders.ts'
import { createPurchasesContext, type PurchasesContext, parseWriteRequest } from './requests.ts'
import { paymentOrdersOf } from './seed.ts'
import { applyPaymentOrderStep, createPaymentOrder, PAYMENT_ORDER_STEPS } from './steps.ts'
import { newestRows } from './views.ts'

export function addPaymentOrderRoutes(demo: Demo) {
  const { api } = demo
  const visiblePaymentOrders = ({ onlyOwned, company }: PurchasesContext) => onlyOwned(paymentOrdersOf(company, demo))
  const findPaymentOrder = (request: PurchasesContext, id: unknown) =>
    findById(visiblePaymentOrders(request), id, 'esa orden de pago')

  api.get('/purchases/ordenes-pago', (c) =>
    c.json({ ordenesPago: newestRows(c, visiblePaymentOrders(createPurchasesContext(demo, c)), paymentOrderRow) }),
  )

  api.post('/purchases/ordenes-pago', async (c) =>
    c.json({ ordenPago: paymentOrderRow(createPaymentOrder(await parseWriteRequest(demo, c))) }),
  )

  for (const [name, step] of Object.entries(PAYMENT_ORDER_STEPS)) {
    api.post(`/purchases/ordenes-pago/:id/${name}`, async (c) => {
      const request = await parseWriteRequest(demo, c, step.needs)
      return c.json({
        ordenPago: paymentOrderRow(applyPaymentOrderStep(step, findPaymentOrder(request, c.req.param('id')), request)),
      })
    })
  }

  api.post('/purchases/ordenes-pago/lote-bancario', async (c) => {
    const request = await parseWriteRequest(demo, c, 'exportar')
    const { paymentOrderIds, formato, cbuOrigen } = request.body
    const orders = [...new Set(asList(paymentOrderIds))].map((id) => findPaymentOrder(request, id))
    const format = requireKeyOf(BANK_BATCH_FORMATS, formato, 'Elegí el formato del lote.')
    return c.json({ lote: createBankBatch(orders, { company: request.company, format, origin: asText(cbuOrigen) }) })
  })

  api.get('/purchases/ordenes-pago/:id/retenciones/:withholding/certificado', (c) => {
    const request = createPurchasesContext(demo, c)
    return c.html(
      renderWithholdingCertificate(
        request.company,
        findPaymentOrder(request, c.req.param('id')),
        c.req.param('withholding'),
      ),
    )
  })
}
