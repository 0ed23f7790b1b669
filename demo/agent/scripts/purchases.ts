import { capitalize } from '#base/text.ts'
import { addDays } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { sumOf } from '../../company/sums.ts'
import { isBillPaid, openCents, sumSettledCents } from '../../company/trade/calculations.ts'
import { isDayWithin, periodInMessage } from '../periods.ts'
import {
  describeDollarTotal,
  formatMarkdownTable,
  formatMoney,
  groupAndSortBySum,
  isInPesos,
  pluralize,
  recordsForQuestion,
  resultWithSource,
  totalOf,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const formatOrderCount = (orders: unknown[]) => pluralize(orders.length, 'orden de compra', 'órdenes de compra')

function* answerPayables(context: ScriptContext): Steps {
  const { trade, filterVisible, purchases, isUnpaid, sumOwedCents } = recordsForQuestion(context)
  const unpaid = purchases.filter(isUnpaid).sort((a, b) => a.due.localeCompare(b.due))
  const open = unpaid.filter(isInPesos)
  const overdue = open.filter(({ due }) => due < context.today)
  const thisWeek = open.filter(({ due }) => due >= context.today && due <= addDays(context.today, 7))
  const onAccount = sumSettledCents(
    filterVisible(trade.supplierPayments).filter((payment) => !payment.order && isInPesos(payment)),
    context.today,
  )
  const deducted = sumOf(purchases.filter(isInPesos), (order) => openCents(order, context.today)) - sumOwedCents(open)
  const bills = filterVisible(trade.bills).filter((bill) => isInPesos(bill) && !isBillPaid(bill))
  yield toolCall('ver_compras', { estado: 'impagas' }, resultWithSource('Compras', unpaid), 1200)
  yield say(
    `Debés **${formatMoney(sumOwedCents(open))}** a proveedores, en ${formatOrderCount(open)}. Ya vencieron ${formatMoney(sumOwedCents(overdue))}, y en los próximos siete días vencen ${formatMoney(sumOwedCents(thisWeek))}.`,
    formatMarkdownTable(
      ['Proveedor', 'Órdenes', 'Primer vencimiento', 'Deuda'],
      groupAndSortBySum(open, ({ supplier }) => supplier.name, sumOwedCents).map(({ key, members, cents }) => [
        key,
        members.length,
        formatDate(members[0]?.due),
        formatMoney(cents),
      ]),
    ),
    deducted > 0 && `Ya desconté ${formatMoney(deducted)} que pagaste a cuenta.`,
    onAccount > deducted && `Otros ${formatMoney(onAccount - deducted)} pagados a cuenta quedan a tu favor.`,
    describeDollarTotal(unpaid, sumOwedCents),
    bills.length > 0 &&
      `Aparte de la mercadería hay ${pluralize(bills.length, 'factura')} de servicios y gastos sin pagar, por **${formatMoney(sumOf(bills, ({ totalCents }) => totalCents ?? 0))}**.`,
  )
}

function* answerPurchases(context: ScriptContext): Steps {
  const period = periodInMessage(context)
  const ordered = recordsForQuestion(context).purchases.filter(({ date }) => isDayWithin(period, date))
  const bought = ordered.filter(isInPesos)
  yield toolCall('ver_compras', {}, resultWithSource('Compras', bought, period), 1200)
  yield say(
    `${capitalize(period.label)} compraste **${formatMoney(totalOf(bought))}** con IVA, en ${formatOrderCount(bought)}.`,
    formatMarkdownTable(
      ['Proveedor', 'Órdenes', 'Importe'],
      groupAndSortBySum(bought, ({ supplier }) => supplier.name, totalOf).map(({ key, members, cents }) => [
        key,
        members.length,
        formatMoney(cents),
      ]),
    ),
    describeDollarTotal(ordered),
  )
}

function* answerMissingInvoices(context: ScriptContext): Steps {
  const { purchases } = recordsForQuestion(context)
  const openOrders = purchases.filter(({ state }) => state === 'enviada' || state === 'recibida_parcial')
  const delivered = openOrders.filter(({ state }) => state === 'recibida_parcial')
  yield toolCall('ver_compras', {}, resultWithSource('Compras', purchases), 1200)
  yield say(
    delivered.length
      ? `Llegó mercadería sin su factura en **${formatOrderCount(delivered)}**: el proveedor factura con la última entrega.`
      : '**Todo lo recibido tiene su factura.**',
    openOrders.length > 0 && 'Estas órdenes todavía esperan mercadería:',
    formatMarkdownTable(
      ['Orden', 'Proveedor', 'Fecha', 'Mercadería', 'Importe'],
      openOrders.map((order) => [
        `OC #${order.number}`,
        order.supplier.name,
        formatDate(order.date),
        delivered.includes(order) ? 'Llegó una parte' : 'No llegó',
        formatMoney(order.totalCents, order.currency),
      ]),
      4,
    ),
  )
}

const buying = { reads: 'orders', needs: 'ver_facturacion', ofWholeCompany: true } as const

export default [
  {
    ...buying,
    priority: 2,
    when: /proveedor|debemos|\bdebo\b|(por|que) pagar|supplier|fornecedor/,
    example: '¿Cuánto les debemos a los proveedores?',
    steps: answerPayables,
  },
  {
    ...buying,
    priority: 3,
    when: /\b(compras|compramos|compre)\b/,
    example: '¿Cuánto compramos el mes pasado?',
    steps: answerPurchases,
  },
  {
    ...buying,
    priority: 4,
    when: /proveedores sin factura/,
    example: '¿Hay proveedores sin factura por lo que recibimos?',
    steps: answerMissingInvoices,
  },
] satisfies Script[]
