import type { NewWithholding } from '#workspaces/purchases/records.ts'
import type { Company } from '../../company/company.ts'
import type { Order } from '../../company/trade/papers.ts'
import { openCents, settledCents } from '../../company/trade/readings.ts'
import { stateOf } from '../../demo.ts'
import { file, markPaid, type PaymentOrder } from './paymentOrders.ts'

const MANAGER = { username: 'gerencia@demo.test', name: 'Ricardo Salvatierra' }
const APPROVER = 'Mariana Ríos'

const withholding = (tipo: NewWithholding['tipo'], baseCentavos: number, alicuotaBp: number): NewWithholding => ({
  tipo,
  jurisdiccion: tipo === 'iibb_arba' ? 'AR-B' : '',
  regimen: '',
  baseCentavos,
  minimoNoImponibleCentavos: 0,
  alicuotaBp,
})

const draftFor = (order: Order, date: string) =>
  ({
    company: order.company,
    currency: order.currency,
    date,
    state: 'borrador',
    supplier: order.supplier,
    order,
    voucher: order.invoiceNumber ? `FC A ${order.invoiceNumber}` : '',
    description: '',
    grossCents: openCents(order),
    withholdings: [],
    method: 'transferencia',
    reference: '',
    dualControl: true,
    author: MANAGER,
  }) satisfies Partial<PaymentOrder>

const UNPAID: Array<Partial<PaymentOrder>> = [
  { state: 'anulada' },
  { state: 'aprobada', approvedBy: APPROVER },
  { state: 'aprobada', approvedBy: APPROVER },
  { state: 'aprobada', approvedBy: APPROVER, method: 'cheque' },
  { state: 'rechazada', rejection: 'Falta descontar la nota de crédito por las cajas dañadas.' },
  { state: 'pendiente_aprobacion' },
  { state: 'pendiente_aprobacion' },
  { dualControl: false },
  {},
]

/** The paid ones tell of payments that the company has made; the others wait on its open orders. */
function seedPaymentOrders({ trade, seededOn, organisation }: Company) {
  const orders: PaymentOrder[] = []
  if (!organisation.sample) return orders

  const transfers = trade.supplierPayments.filter(
    ({ order, currency, method, bankedOn }) =>
      order?.payments.length === 1 && currency === 'ARS' && method === 'transferencia' && bankedOn,
  )
  const told = [transfers.findLast(({ withheldCents }) => withheldCents), transfers.at(-1)]
  for (const payment of new Set(told)) {
    if (!payment?.order) continue
    const { order, date } = payment
    const withholdings = payment.withheldCents ? [withholding('ganancias_rg830', order.netCents, 200)] : []
    const fields = { ...draftFor(order, date), grossCents: settledCents(payment), withholdings, approvedBy: APPROVER }
    markPaid(orders, file(orders, fields), MANAGER.name, date)
  }

  const open = trade.orders.filter((order) => order.state === 'recibida' && !order.payments.length && openCents(order))
  const inPesos = open.filter(({ currency }) => currency === 'ARS')
  for (const [at, fields] of UNPAID.entries()) {
    const order = inPesos[at]
    if (!order) break
    const both = [withholding('ganancias_rg830', order.netCents, 200), withholding('iibb_arba', order.netCents, 175)]
    file(orders, { ...draftFor(order, seededOn), withholdings: at % 2 ? both : [], ...fields })
  }
  const inDollars = open.find(({ currency }) => currency === 'USD')
  if (inDollars) file(orders, { ...draftFor(inDollars, seededOn), state: 'pendiente_aprobacion' })
  if (organisation.staff) {
    const [asks, approves] = organisation.staff
    for (const order of orders) {
      order.author = { username: `gerencia@${organisation.id}.test`, name: asks }
      if (order.approvedBy) order.approvedBy = approves
      if (order.paid) order.paid.by = asks
    }
  }
  return orders
}

export const paymentOrdersOf = stateOf(seedPaymentOrders)
