// What is never stored. With `on`, a reading leaves out what is dated after that day.
import { daysBetween } from '#locale/calendar.ts'
import { sumOf } from '../sums.ts'
import type { Bill, Invoice, Order, Payment, SupplierPayment } from './papers.ts'
import type { Currency, Product, Supplier, Warehouse } from './records.ts'
import type { Trade } from './trade.ts'
import { isBilled, signOf } from './vouchers.ts'

const ALWAYS = '9999-12-31'

/** How much of a debt a payment settles: the money, and what was withheld. */
export function settledCents(payment: Payment | SupplierPayment): number {
  if (payment.kind === 'supplierPayment') return payment.cents + payment.withheldCents
  return payment.voided ? 0 : payment.cents + sumOf(payment.withholdings, ({ cents }) => cents)
}

export const settledBy = (payments: Array<Payment | SupplierPayment>, on = ALWAYS) =>
  sumOf(payments, (payment) => (payment.date <= on ? settledCents(payment) : 0))

/** As ARCA has them, when it has authorised the invoice. */
export const partiesOf = (invoice: Invoice) => invoice.asIssued ?? invoice

/** What an invoice adds to the sales: nothing unless it is billed, and less than nothing as a credit note. */
export const billedCents = (invoice: Invoice) => (isBilled(invoice) ? signOf(invoice) * invoice.totalCents : 0)

/** A draft has not been sent to its supplier yet, and is owed to nobody. */
export const isOrdered = ({ state }: Order) => state !== 'borrador' && state !== 'cancelada'

export const orderedCents = (order: Order) => (isOrdered(order) ? order.totalCents : 0)

/** Below 0 once a credit note takes away what was paid. A note counts in the invoice that it corrects, and not itself. */
function balanceCents(record: Invoice | Order, on: string): number {
  if (record.date > on) return 0
  if (record.kind === 'order') return orderedCents(record) - settledBy(record.payments, on)
  if (record.associated) return 0
  const corrections = sumOf(record.notes, (note) => (note.date <= on ? billedCents(note) : 0))
  return billedCents(record) + corrections - settledBy(record.payments, on)
}

/** What is still open on it by itself. */
export const openCents = (record: Invoice | Order, on = ALWAYS) => Math.max(0, balanceCents(record, on))

/** What is left to pay of each debt. A payment on account belongs to none, and is taken from those that are due first. */
function lessOnAccount<Debt extends Invoice | Order>(debts: Debt[], onAccount: number, on = ALWAYS) {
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

/** What is left to collect of each invoice. What a credit note gives back on a paid one is taken from the customer's others. */
export function owedOnInvoices(invoices: Invoice[], on = ALWAYS) {
  const accountOf = ({ company, customer, currency }: Invoice) => `${company} ${customer.id} ${currency}`
  const unsettled = invoices.filter((invoice) => isBilled(invoice) && balanceCents(invoice, on) !== 0)
  const accounts = [...Map.groupBy(unsettled, accountOf).values()]
  const givenBack = (own: Invoice[]) => sumOf(own, (invoice) => Math.max(0, -balanceCents(invoice, on)))
  return new Map(accounts.flatMap((own) => lessOnAccount(own, givenBack(own), on)))
}

/** What is left to pay of each order, by whoever it was ordered from and in whichever currency. */
export function owedOnOrders({ orders, supplierPayments }: Pick<Trade, 'orders' | 'supplierPayments'>, on = ALWAYS) {
  const accountOf = ({ company, supplier, currency }: Order | SupplierPayment) =>
    `${company} ${supplier.id} ${currency}`
  const advances = Map.groupBy(
    supplierPayments.filter(({ order }) => !order),
    accountOf,
  )
  const accounts = [...Map.groupBy(orders, accountOf)]
  return new Map(accounts.flatMap(([key, own]) => lessOnAccount(own, settledBy(advances.get(key) ?? [], on), on)))
}

/** What may still be paid of one order. */
export const owedOnOrder = (trade: Trade, order: Order) => owedOnOrders(trade).get(order) ?? 0

/** Orders less payments, those on account too; positive while it is owed. Of all legal companies unless one is named. */
export function supplierBalance(trade: Trade, supplier: Supplier, currency: Currency, company?: string | null): number {
  const counts = (record: Order | SupplierPayment) =>
    record.supplier === supplier && record.currency === currency && (!company || record.company === company)
  return sumOf(trade.orders.filter(counts), orderedCents) - sumOf(trade.supplierPayments.filter(counts), settledCents)
}

export const AGE_BUCKETS = ['vigente', '1_30', '31_60', '61_90', 'mas_90'] as const
export type AgeBucket = (typeof AGE_BUCKETS)[number]

/** What is due today is not late yet. */
export const ageBucket = (due: string, today: string): AgeBucket =>
  AGE_BUCKETS[Math.max(0, Math.ceil(daysBetween(due, today) / 30))] ?? 'mas_90'

export const isPaid = ({ marked, bankedOn }: Bill) => marked || bankedOn !== null

type Ledger = { counted: number; held: Map<Product, Map<Warehouse, number>> }
const ledgers = new WeakMap<Trade, Ledger>()

/** Moves are only ever added, so each is counted once, however many products a list asks about. */
function ledgerOf(trade: Trade) {
  const ledger = ledgers.get(trade) ?? { counted: 0, held: new Map<Product, Map<Warehouse, number>>() }
  for (const { product, warehouse, quantity } of trade.stockMoves.slice(ledger.counted)) {
    const held = ledger.held.get(product) ?? new Map<Warehouse, number>()
    ledger.held.set(product, held.set(warehouse, (held.get(warehouse) ?? 0) + quantity))
  }
  ledger.counted = trade.stockMoves.length
  ledgers.set(trade, ledger)
  return ledger.held
}

/** Quantities have up to six decimals; without this, 0.1 and 0.2 kg would not make 0.3. */
export const roundQuantity = (quantity: number) => Math.round(quantity * 1e6) / 1e6 + 0

/** In one warehouse, or in all. */
export function stockOf(trade: Trade, product: Product, warehouse?: Warehouse): number {
  const held = [...(ledgerOf(trade).get(product) ?? [])]
  return roundQuantity(sumOf(held, ([place, quantity]) => (!warehouse || place === warehouse ? quantity : 0)))
}

export const isScarce = (trade: Trade, product: Product) =>
  product.minimum !== null && stockOf(trade, product) < product.minimum

/** An invoice's total after its issued notes, be it real or a test. */
export const receivableCents = ({ totalCents, notes }: Invoice) =>
  totalCents + sumOf(notes, (note) => (note.state === 'issued' ? signOf(note) * note.totalCents : 0))
