/*
 * Builds the sample payment orders with which a company starts, out of payments and purchase
 * orders that its trade already holds. Settled transfers become paid payment orders, and received
 * orders without payments supply the amounts for the unpaid ones. Both paths start from one draft,
 * whose fields later spreads override, and end in addPaymentOrder on a shared array.
 */
import type { NewWithholding } from '#workspaces/purchases/records.ts'
import { administratorName, type Organization } from '../../accounts.ts'
import type { Company } from '../../company/company.ts'
import { owedCentsPerOrder, settledCents } from '../../company/trade/calculations.ts'
import type { Order } from '../../company/trade/transactions.ts'
import { statePerOwner } from '../../demo.ts'
import { addPaymentOrder, markPaymentOrderPaid, type PaymentOrder } from './paymentOrders.ts'

/**
 * The username matters beyond display, because the approval step compares it with the user's when
 * an order needs dual control.
 */
const paymentOrderAuthorOf = ({ id, staff }: Organization) =>
  staff
    ? { username: `gerencia@${id}.test`, name: staff[0] }
    : { username: 'gerencia@demo.test', name: 'Ricardo Salvatierra' }

const createWithholding = (tipo: NewWithholding['tipo'], baseCentavos: number, alicuotaBp: number): NewWithholding => ({
  tipo,
  jurisdiccion: tipo === 'iibb_arba' ? 'AR-B' : '',
  regimen: '',
  baseCentavos,
  minimoNoImponibleCentavos: 0,
  alicuotaBp,
})

const createPaymentOrderDraft = (order: Order, grossCents: number, date: string, author: PaymentOrder['author']) =>
  ({
    company: order.company,
    currency: order.currency,
    date,
    state: 'borrador',
    supplier: order.supplier,
    order,
    voucher: order.invoiceNumber ? `FC A ${order.invoiceNumber}` : '',
    description: '',
    grossCents,
    withholdings: [],
    method: 'transferencia',
    reference: '',
    dualControl: true,
    author,
  }) satisfies Partial<PaymentOrder>

/**
 * Each entry is laid over the draft of the open peso order at the same index, so the order of
 * entries decides which purchase order gets which state.
 */
const UNPAID: Array<Partial<PaymentOrder>> = [
  { state: 'anulada' },
  { state: 'aprobada' },
  { state: 'aprobada' },
  { state: 'aprobada', method: 'cheque' },
  { state: 'rechazada', rejection: 'Falta descontar la nota de crédito por las cajas dañadas.' },
  { state: 'pendiente_aprobacion' },
  { state: 'pendiente_aprobacion' },
  { dualControl: false },
  {},
]

/**
 * Returns the sample payment orders. The paid ones belong to real payments of the company, the others to open orders.
 */
function seedPaymentOrders({ trade, seededOn, organization }: Company) {
  const orders: PaymentOrder[] = []
  if (!organization.sample) return orders

  const author = paymentOrderAuthorOf(organization)
  const approvedBy = administratorName(organization)
  // Requires exactly one payment, so that one payment order can stand for all that was paid on the
  // purchase order.
  const transfers = trade.supplierPayments.filter(
    ({ order, currency, method, bankedOn }) =>
      order?.payments.length === 1 && currency === 'ARS' && method === 'transferencia' && bankedOn,
  )
  // Both searches can find the same payment, or none. The Set below drops the duplicate, and the
  // check for an order skips undefined.
  const paidTransfers = [transfers.findLast(({ withheldCents }) => withheldCents), transfers.at(-1)]
  for (const payment of new Set(paidTransfers)) {
    if (!payment?.order) continue
    const { order, date } = payment
    const withholdings = payment.withheldCents ? [createWithholding('ganancias_rg830', order.netCents, 200)] : []
    const fields = { ...createPaymentOrderDraft(order, settledCents(payment), date, author), withholdings, approvedBy }
    // The payment is already in the trade, so this only marks the payment order and doesn't go
    // through paySupplier, which would pay again.
    markPaymentOrderPaid(orders, addPaymentOrder(orders, fields), author.name, date)
  }

  const owed = owedCentsPerOrder(trade)
  const centsOf = (order: Order) => owed.get(order) ?? 0
  const open = trade.orders.filter((order) => order.state === 'recibida' && !order.payments.length && centsOf(order))
  const inPesos = open.filter(({ currency }) => currency === 'ARS')
  for (const [index, fields] of UNPAID.entries()) {
    const order = inPesos[index]
    if (!order) break
    const both = [
      createWithholding('ganancias_rg830', order.netCents, 200),
      createWithholding('iibb_arba', order.netCents, 175),
    ]
    const approval = fields.state === 'aprobada' && { approvedBy }
    // Odd indexes carry both withholdings: entry 1 has two, entry 2 none. `fields` comes last, so
    // its state replaces 'borrador' from the draft.
    addPaymentOrder(orders, {
      ...createPaymentOrderDraft(order, centsOf(order), seededOn, author),
      withholdings: index % 2 ? both : [],
      ...approval,
      ...fields,
    })
  }
  const inDollars = open.find(({ currency }) => currency === 'USD')
  if (inDollars)
    addPaymentOrder(orders, {
      ...createPaymentOrderDraft(inDollars, centsOf(inDollars), seededOn, author),
      state: 'pendiente_aprobacion',
    })
  return orders
}

export const paymentOrdersOf = statePerOwner(seedPaymentOrders)
