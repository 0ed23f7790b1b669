// Values that are calculated from the records and never stored. If `on` is given, records after that day do not count.
import { daysBetween } from '#locale/calendar.ts'
import { sumOf } from '../sums.ts'
import type { Currency, Product, Supplier, Warehouse } from './records.ts'
import type { Trade } from './trade.ts'
import type { Bill, Invoice, Order, Payment, SupplierPayment } from './transactions.ts'
import { amountSignOf, isBilled } from './vouchers.ts'

const ALWAYS = '9999-12-31'

/** Returns how much of a debt a payment settles: the money and the amount withheld. */
export function settledCents(payment: Payment | SupplierPayment): number {
  if (payment.kind === 'supplierPayment') return payment.cents + payment.withheldCents
  return payment.voided ? 0 : payment.cents + sumOf(payment.withholdings, ({ cents }) => cents)
}

export const sumSettledCents = (payments: Array<Payment | SupplierPayment>, on = ALWAYS) =>
  sumOf(payments, (payment) => (payment.date <= on ? settledCents(payment) : 0))

/** Returns customer and issuer as ARCA authorized them, even if their records have changed since. */
export const originalCustomerAndIssuer = (invoice: Invoice) => invoice.asIssued ?? invoice

/** Returns what an invoice adds to the sales: 0 unless it is billed, and a negative amount for a credit note. */
export const billedCents = (invoice: Invoice) => (isBilled(invoice) ? amountSignOf(invoice) * invoice.totalCents : 0)

/** Whether the order counts as debt. A draft has not been sent to its supplier yet. */
export const isPlacedOrder = ({ state }: Order) => state !== 'borrador' && state !== 'cancelada'

export const orderedCents = (order: Order) => (isPlacedOrder(order) ? order.totalCents : 0)

/**
 * Returns the open amount. It is negative if a credit note arrives after the payment. A credit or debit note has no
 * open amount of its own: it changes that of its invoice.
 */
function balanceCents(record: Invoice | Order, on: string): number {
  if (record.date > on) return 0
  if (record.kind === 'order') return orderedCents(record) - sumSettledCents(record.payments, on)
  if (record.associated) return 0
  const corrections = sumOf(record.notes, (note) => (note.date <= on ? billedCents(note) : 0))
  return billedCents(record) + corrections - sumSettledCents(record.payments, on)
}

/** Returns what is still to be paid of this invoice or order, ignoring payments on account. */
export const openCents = (record: Invoice | Order, on = ALWAYS) => Math.max(0, balanceCents(record, on))

/** Returns what is left to pay of each debt. Payments on account are subtracted from the debts that are due first. */
function subtractPaymentsOnAccount<Debt extends Invoice | Order>(debts: Debt[], onAccount: number, on = ALWAYS) {
  let left = onAccount
  return debts
    .toSorted((a, b) => a.due.localeCompare(b.due))
    .flatMap((debt): Array<[Debt, number]> => {
      const open = openCents(debt, on)
      const covered = Math.min(left, open)
      left -= covered
      return covered < open ? [[debt, open - covered]] : []
    })
}

/**
 * Returns the amount that is still owed on each invoice. If a credit note exceeds what was owed on its invoice, the
 * rest reduces the customer's other invoices.
 */
export function owedCentsPerInvoice(invoices: Invoice[], on = ALWAYS) {
  const accountKeyOf = ({ company, customer, currency }: Invoice) => `${company} ${customer.id} ${currency}`
  const unsettled = invoices.filter((invoice) => isBilled(invoice) && balanceCents(invoice, on) !== 0)
  const accounts = [...Map.groupBy(unsettled, accountKeyOf).values()]
  const sumCredit = (group: Invoice[]) => sumOf(group, (invoice) => Math.max(0, -balanceCents(invoice, on)))
  return new Map(accounts.flatMap((group) => subtractPaymentsOnAccount(group, sumCredit(group), on)))
}

/** Returns the amount that is still owed on each order, after payments on account. */
export function owedCentsPerOrder(
  { orders, supplierPayments }: Pick<Trade, 'orders' | 'supplierPayments'>,
  on = ALWAYS,
) {
  const accountKeyOf = ({ company, supplier, currency }: Order | SupplierPayment) =>
    `${company} ${supplier.id} ${currency}`
  const advances = Map.groupBy(
    supplierPayments.filter(({ order }) => !order),
    accountKeyOf,
  )
  const accounts = [...Map.groupBy(orders, accountKeyOf)]
  return new Map(
    accounts.flatMap(([key, group]) =>
      subtractPaymentsOnAccount(group, sumSettledCents(advances.get(key) ?? [], on), on),
    ),
  )
}

/** Returns how much can still be paid for an order. */
export const owedCentsForOrder = (trade: Trade, order: Order) => owedCentsPerOrder(trade).get(order) ?? 0

/** Returns what is owed to a supplier: orders less payments, by one legal company or by all. */
export function supplierBalance(trade: Trade, supplier: Supplier, currency: Currency, company?: string | null): number {
  const isCounted = (record: Order | SupplierPayment) =>
    record.supplier === supplier && record.currency === currency && (!company || record.company === company)
  return (
    sumOf(trade.orders.filter(isCounted), orderedCents) - sumOf(trade.supplierPayments.filter(isCounted), settledCents)
  )
}

export const AGE_BUCKETS = ['vigente', '1_30', '31_60', '61_90', 'mas_90'] as const
export type AgeBucket = (typeof AGE_BUCKETS)[number]

/** An amount that is due today is not overdue yet. */
export const findAgeBucket = (due: string, today: string): AgeBucket =>
  AGE_BUCKETS[Math.max(0, Math.ceil(daysBetween(due, today) / 30))] ?? 'mas_90'

export const isBillPaid = ({ markedAsPaid, bankedOn }: Bill) => markedAsPaid || bankedOn !== null

/** Returns the transfers from customers and to suppliers that the bank has not reported yet. */
export const findUnreportedTransfers = ({ payments, supplierPayments }: Trade) =>
  [...payments.filter(({ voided }) => !voided), ...supplierPayments].filter(
    ({ method, bankedOn }) => method === 'transferencia' && !bankedOn,
  )

/** The stock after the first `countedMoves` stock moves. */
type StockCount = { countedMoves: number; stock: Map<Product, Map<Warehouse, number>> }
const stockCounts = new WeakMap<Trade, StockCount>()

/** Returns the stock of each product by warehouse. Moves are never removed, so each call only adds the new ones. */
function countStock(trade: Trade) {
  const count = stockCounts.get(trade) ?? { countedMoves: 0, stock: new Map<Product, Map<Warehouse, number>>() }
  for (const { product, warehouse, quantity } of trade.stockMoves.slice(count.countedMoves)) {
    const held = count.stock.get(product) ?? new Map<Warehouse, number>()
    count.stock.set(product, held.set(warehouse, (held.get(warehouse) ?? 0) + quantity))
  }
  count.countedMoves = trade.stockMoves.length
  stockCounts.set(trade, count)
  return count.stock
}

/** Rounds a quantity to six decimals. Otherwise 0.1 and 0.2 kg would not add up to 0.3. */
export const roundQuantity = (quantity: number) => Math.round(quantity * 1e6) / 1e6 + 0

/** Returns the stock in one warehouse, or in all. */
export function stockOf(trade: Trade, product: Product, warehouse?: Warehouse): number {
  const held = [...(countStock(trade).get(product) ?? [])]
  return roundQuantity(sumOf(held, ([location, quantity]) => (!warehouse || location === warehouse ? quantity : 0)))
}

export const isBelowMinimum = (trade: Trade, product: Product) =>
  product.minimum !== null && stockOf(trade, product) < product.minimum

/** Returns an invoice's total after its issued credit and debit notes. Also works for test invoices. */
export const totalCentsAfterNotes = ({ totalCents, notes }: Invoice) =>
  totalCents + sumOf(notes, (note) => (note.state === 'issued' ? amountSignOf(note) * note.totalCents : 0))
