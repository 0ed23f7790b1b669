import { capitalize } from '#base/text.ts'
import { addDays } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { sumOf } from '../../company/sums.ts'
import { isPaid, openCents, sumSettledCents } from '../../company/trade/calculations.ts'
import { requestedPeriod, within } from '../periods.ts'
import {
  dollarsApart,
  formatMoney,
  isInPesos,
  pluralize,
  ranked,
  readFrom,
  recordsForQuestion,
  table,
  totalOf,
} from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const countOrders = (orders: unknown[]) => pluralize(orders.length, 'orden de compra', 'órdenes de compra')

function* payables(ask: ScriptContext): Steps {
  const { trade, known, purchases, isUnpaid, owedOn } = recordsForQuestion(ask)
  const unpaid = purchases.filter(isUnpaid).sort((a, b) => a.due.localeCompare(b.due))
  const open = unpaid.filter(isInPesos)
  const overdue = open.filter(({ due }) => due < ask.today)
  const thisWeek = open.filter(({ due }) => due >= ask.today && due <= addDays(ask.today, 7))
  const onAccount = sumSettledCents(
    known(trade.supplierPayments).filter((payment) => !payment.order && isInPesos(payment)),
    ask.today,
  )
  const deducted = sumOf(purchases.filter(isInPesos), (order) => openCents(order, ask.today)) - owedOn(open)
  const bills = known(trade.bills).filter((bill) => isInPesos(bill) && !isPaid(bill))
  yield toolCall('ver_compras', { estado: 'impagas' }, readFrom('Compras', unpaid), 1200)
  yield say(
    `Debés **${formatMoney(owedOn(open))}** a proveedores, en ${countOrders(open)}. Ya vencieron ${formatMoney(owedOn(overdue))}, y en los próximos siete días vencen ${formatMoney(owedOn(thisWeek))}.`,
    table(
      ['Proveedor', 'Órdenes', 'Primer vencimiento', 'Deuda'],
      ranked(open, ({ supplier }) => supplier.name, owedOn).map(({ key, members, cents }) => [
        key,
        members.length,
        formatDate(members[0]?.due),
        formatMoney(cents),
      ]),
    ),
    deducted > 0 && `Ya desconté ${formatMoney(deducted)} que pagaste a cuenta.`,
    onAccount > deducted && `Otros ${formatMoney(onAccount - deducted)} pagados a cuenta quedan a tu favor.`,
    dollarsApart(unpaid, owedOn),
    bills.length > 0 &&
      `Aparte de la mercadería hay ${pluralize(bills.length, 'factura')} de servicios y gastos sin pagar, por **${formatMoney(sumOf(bills, ({ totalCents }) => totalCents ?? 0))}**.`,
  )
}

function* purchasesOfPeriod(ask: ScriptContext): Steps {
  const period = requestedPeriod(ask)
  const ordered = recordsForQuestion(ask).purchases.filter(({ date }) => within(period, date))
  const bought = ordered.filter(isInPesos)
  yield toolCall('ver_compras', {}, readFrom('Compras', bought, period), 1200)
  yield say(
    `${capitalize(period.label)} compraste **${formatMoney(totalOf(bought))}** con IVA, en ${countOrders(bought)}.`,
    table(
      ['Proveedor', 'Órdenes', 'Importe'],
      ranked(bought, ({ supplier }) => supplier.name, totalOf).map(({ key, members, cents }) => [
        key,
        members.length,
        formatMoney(cents),
      ]),
    ),
    dollarsApart(ordered),
  )
}

function* missingInvoices(ask: ScriptContext): Steps {
  const { purchases } = recordsForQuestion(ask)
  const waiting = purchases.filter(({ state }) => state === 'enviada' || state === 'recibida_parcial')
  const delivered = waiting.filter(({ state }) => state === 'recibida_parcial')
  yield toolCall('ver_compras', {}, readFrom('Compras', purchases), 1200)
  yield say(
    delivered.length
      ? `Llegó mercadería sin su factura en **${countOrders(delivered)}**: el proveedor factura con la última entrega.`
      : '**Todo lo recibido tiene su factura.**',
    waiting.length > 0 && 'Estas órdenes todavía esperan mercadería:',
    table(
      ['Orden', 'Proveedor', 'Fecha', 'Mercadería', 'Importe'],
      waiting.map((order) => [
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
    steps: payables,
  },
  {
    ...buying,
    priority: 3,
    when: /\b(compras|compramos|compre)\b/,
    example: '¿Cuánto compramos el mes pasado?',
    steps: purchasesOfPeriod,
  },
  {
    ...buying,
    priority: 4,
    when: /proveedores sin factura/,
    example: '¿Hay proveedores sin factura por lo que recibimos?',
    steps: missingInvoices,
  },
] satisfies Script[]
