import { asList, asRecord, asText } from '#base/values.ts'
import type { Company } from '../company/company.ts'
import { extractDigits } from '../company/identifiers.ts'
import { cancelOrder, placeOrder, receiveGoods } from '../company/trade/actions/orders.ts'
import { paySupplier } from '../company/trade/actions/payments.ts'
import { owedCentsForOrder, owedCentsPerOrder } from '../company/trade/calculations.ts'
import { addVat, nextId } from '../company/trade/newRecords.ts'
import type { Currency, Supplier } from '../company/trade/records.ts'
import type { Order, PaymentMethod } from '../company/trade/transactions.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import { numberOrNaN, parseName, requirePositiveCents } from '../routes/requestValues.ts'
import { addPaymentOrderRoutes } from './purchases/paymentOrderRoutes.ts'
import { createPurchasesContext, parseWriteRequest, type WriteContext } from './purchases/requests.ts'
import { newestRows, orderRow, paymentRow, supplierRow, typedVatConditions } from './purchases/views.ts'
import { findProduct, findWarehouseOrMain } from './stock/requests.ts'

const USUAL_TERM_DAYS = 30

const orderResponse = ({ trade }: Company, order: Order) => ({
  orden: orderRow(order, owedCentsForOrder(trade, order)),
})

function parseSupplier({ trade, body }: WriteContext, stored?: Supplier) {
  const text = (field: string) => asText(body[field]).trim()
  const digits = extractDigits(text('cuit'))
  const holder = trade.suppliers.find((other) => other !== stored && digits && extractDigits(other.taxId) === digits)
  if (holder) rejectRequest(409, `${holder.name} ya tiene ese CUIT.`)
  return {
    name: parseName(body.nombre) || rejectRequest(400, 'El nombre del proveedor es obligatorio.'),
    taxId: text('cuit'),
    email: text('email'),
    phone: text('telefono'),
    cbu: text('cbu'),
    alias: text('aliasCbu'),
  }
}

function saveVatCondition({ trade, body }: WriteContext, supplier: Supplier) {
  typedVatConditions.set(supplier, asText(body.condicionIva).trim())
  return supplierRow(trade, supplier)
}

export default function addPurchaseRoutes(demo: Demo) {
  const { api } = demo

  api.get('/purchases/proveedores', (c) => {
    const { trade } = createPurchasesContext(demo, c)
    return c.json({ proveedores: trade.suppliers.map((supplier) => supplierRow(trade, supplier)) })
  })

  api.post('/purchases/proveedores', async (c) => {
    const request = await parseWriteRequest(demo, c)
    const { suppliers } = request.trade
    const supplier: Supplier = {
      id: nextId('prov', suppliers),
      vatCondition: 1,
      address: '',
      city: '',
      province: '',
      termDays: USUAL_TERM_DAYS,
      active: true,
      ...parseSupplier(request),
    }
    suppliers.push(supplier)
    return c.json({ proveedor: saveVatCondition(request, supplier) })
  })

  api.put('/purchases/proveedores/:id', async (c) => {
    const request = await parseWriteRequest(demo, c)
    const supplier = request.findSupplier(c.req.param('id'))
    Object.assign(supplier, parseSupplier(request, supplier))
    return c.json({ proveedor: saveVatCondition(request, supplier) })
  })

  api.get('/purchases/ordenes', (c) => {
    const { trade } = createPurchasesContext(demo, c)
    const owed = owedCentsPerOrder(trade)
    return c.json({ ordenes: newestRows(c, trade.orders, (order) => orderRow(order, owed.get(order) ?? 0)) })
  })

  api.post('/purchases/ordenes', async (c) => {
    const { company, trade, body, buyer, findSupplier } = await parseWriteRequest(demo, c)
    const order = placeOrder(company, {
      company: buyer,
      supplier: findSupplier(body.supplierId),
      currency: body.moneda as Currency,
      warehouse: findWarehouseOrMain(company.trade, body.warehouseId),
      remarks: asText(body.notas) || 'Al costo indicado se le sumó el IVA.',
      lines: asList(body.items)
        .map(asRecord)
        .map(({ productId, nombre, cantidad, costoUnitarioCentavos }) => {
          const product = productId ? findProduct(trade, productId) : null
          // The page sends the cost without VAT, as in the catalogue, but the lines of an order include VAT.
          const unitCents = addVat(numberOrNaN(costoUnitarioCentavos), product?.vatBp)
          return { product, description: asText(nombre), quantity: numberOrNaN(cantidad), unitCents }
        }),
    })
    return c.json(orderResponse(company, order))
  })

  api.post('/purchases/ordenes/:id/recibir', async (c) => {
    const { company, user, findOrder } = await parseWriteRequest(demo, c)
    const order = receiveGoods(company, findOrder(c.req.param('id')), { actor: user.name })
    return c.json(orderResponse(company, order))
  })

  api.post('/purchases/ordenes/:id/cancelar', async (c) => {
    const { company, findOrder } = await parseWriteRequest(demo, c)
    const order = cancelOrder(company, findOrder(c.req.param('id')))
    return c.json(orderResponse(company, order))
  })

  api.get('/purchases/pagos', (c) =>
    c.json({ pagos: newestRows(c, createPurchasesContext(demo, c).trade.supplierPayments, paymentRow) }),
  )

  // The page of the current accounts uses this route too, and also sends a date.
  api.post('/purchases/pagos', async (c) => {
    const { company, body, buyer, findSupplier, findOrder } = await parseWriteRequest(demo, c)
    const payment = paySupplier(company, {
      company: buyer,
      supplier: findSupplier(body.supplierId),
      order: body.orderId ? findOrder(body.orderId) : null,
      currency: body.moneda as Currency,
      method: body.medio as PaymentMethod,
      cents: requirePositiveCents(body.montoCentavos),
      reference: asText(body.referencia),
      date: asText(body.fecha) || undefined,
    })
    return c.json({ pago: paymentRow(payment) })
  })

  addPaymentOrderRoutes(demo)
}
