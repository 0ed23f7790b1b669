import { rejectRequest } from '../../../demo.ts'
import type { Company } from '../../company.ts'
import { roundQuantity } from '../calculations.ts'
import { createOrder, markOrderReceived, type NewOrder, nextId, subtractVat } from '../newRecords.ts'
import type { Warehouse } from '../records.ts'
import type { Order, OrderLine } from '../transactions.ts'
import { ensureMainWarehouse, moveStock } from './stock.ts'
import { requireCompanyId, requireValidAmounts, requireValidCurrency, requireValidQuantity } from './validation.ts'

type OrderFields = Pick<NewOrder, 'supplier' | 'currency' | 'lines'> & {
  company?: string | null
  warehouse?: Warehouse
  remarks?: string
}

/** Places an order that is sent today and due after the supplier's payment term. */
export function placeOrder(
  company: Company,
  { supplier, currency, lines, warehouse, remarks = '', company: companyId }: OrderFields,
): Order {
  const { trade, demo } = company
  const buyer = requireCompanyId(company, companyId)
  requireValidCurrency(currency)
  if (!supplier.active) rejectRequest(409, `${supplier.name} está dado de baja.`)
  if (warehouse && !warehouse.active) rejectRequest(409, `${warehouse.name} no está activo.`)
  if (!lines.length) rejectRequest(400, 'Agregá al menos un ítem a la orden.')
  for (const { description, quantity, unitCents } of lines) {
    if (!description.trim()) rejectRequest(400, 'Cada ítem necesita un nombre.')
    requireValidQuantity(quantity)
    requireValidAmounts(unitCents, Math.round(quantity * unitCents))
  }
  const order = createOrder({
    company: buyer,
    currency,
    date: demo.today(),
    supplier,
    warehouse: warehouse ?? ensureMainWarehouse(trade),
    lines,
  })
  trade.orders.push(Object.assign(order, { id: nextId('oc', trade.orders), number: trade.orders.length + 1, remarks }))
  return order
}

export function cancelOrder(_company: Company, order: Order): Order {
  if (order.state === 'cancelada') rejectRequest(409, 'Esa orden ya está cancelada.')
  if (order.state !== 'borrador' && order.state !== 'enviada')
    rejectRequest(409, 'Ya se recibió mercadería de esa orden.')
  if (order.payments.length) rejectRequest(409, 'Esa orden tiene pagos registrados y no se puede cancelar.')
  order.state = 'cancelada'
  return order
}

const undeliveredQuantity = ({ quantity, received }: OrderLine) => roundQuantity(quantity - received)

/** Receives the given quantities of the order's lines, or everything that has not arrived yet. */
export function receiveGoods(
  company: Company,
  order: Order,
  { actor, quantities }: { actor?: string; quantities?: Map<OrderLine, number> } = {},
): Order {
  if (order.state !== 'enviada' && order.state !== 'recibida_parcial')
    rejectRequest(409, 'Esa orden no tiene mercadería por recibir.')
  const arrived = [
    ...(quantities ??
      order.lines.filter(undeliveredQuantity).map((line) => [line, undeliveredQuantity(line)] as const)),
  ]
  if (!arrived.length) rejectRequest(400, 'Indicá qué llegó.')
  for (const [line, quantity] of arrived) {
    requireValidQuantity(quantity)
    if (!order.lines.includes(line)) rejectRequest(400, 'Ese ítem es de otra orden.')
    if (quantity > undeliveredQuantity(line))
      rejectRequest(409, `De ${line.description} llegó más de lo que faltaba recibir.`)
  }
  moveStock(
    company,
    arrived.flatMap(([line, quantity]) => {
      const { product, unitCents } = line
      if (product?.kind !== 'product') return []
      const costCents = product.currency === order.currency ? subtractVat(unitCents, line) : null
      return {
        product,
        warehouse: order.warehouse,
        kind: 'entrada',
        quantity,
        costCents,
        reference: `OC #${order.number}`,
        actor,
      }
    }),
  )
  for (const [line, quantity] of arrived) line.received = roundQuantity(line.received + quantity)
  if (order.lines.some(undeliveredQuantity)) order.state = 'recibida_parcial'
  else markOrderReceived(order, company.demo.today())
  return order
}
