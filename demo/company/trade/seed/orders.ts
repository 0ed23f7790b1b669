import { addMonths, monthOf } from '#locale/calendar.ts'
import { HISTORY_DAYS, MONTHLY_CARD_CENTS, priceLevel } from '../../scale.ts'
import { sumOf } from '../../sums.ts'
import { billedCents, openCents } from '../calculations.ts'
import { bestSellersOf } from '../catalogue.ts'
import { addVat, createOrder, markOrderReceived } from '../newRecords.ts'
import type { Currency, Product, Supplier } from '../records.ts'
import type { Order, PaymentMethod, SupplierPayment } from '../transactions.ts'
import { addCheck } from './checks.ts'
import { IMPORTER } from './products.ts'
import { cyclicItem, type Seed, sortAndNumber } from './seed.ts'
import { DAYS_OVERDUE } from './unusualInvoices.ts'

/** The share of the sales that is spent on new goods in pesos. Orders of machines, in dollars, are added to this. */
const COST_SHARE = 0.59
const SUPPLIER_WEIGHTS = [6, 4, 4, 3, 3, 2, 2, 2]
const INCOME_TAX_WITHHELD = 0.02

type Purchase = { supplier: Supplier; cents: number; company?: string; currency?: Currency }

/** Returns a function that adds an order of about the given amount, VAT included. */
function createOrderFunction({ trade, random, day }: Seed) {
  const bestSellers = new Set(bestSellersOf(trade))
  const offers = Map.groupBy(
    trade.products.filter(({ costCents, active }) => costCents && active),
    ({ supplier, currency }) => `${supplier?.id} ${currency}`,
  )
  return (daysAgo: number, { supplier, cents, company = 'insumos', currency = 'ARS' }: Purchase) => {
    const offered = offers.get(`${supplier.id} ${currency}`) ?? []
    const staples = offered.slice(0, 5).filter((product) => bestSellers.has(product))
    const products = [...new Set([...staples, ...Array.from({ length: 4 }, () => random.pick(offered))])]
    const weightOf = (product: Product) => (bestSellers.has(product) ? 4 : 1)
    const weights = sumOf(products, weightOf)
    const lines = products.map((product) => {
      const unitCents = addVat(Math.round((product.costCents ?? 0) * (currency === 'ARS' ? priceLevel(daysAgo) : 1)))
      const quantity = Math.max(1, Math.round((cents * weightOf(product)) / weights / unitCents))
      return { product, description: product.name, quantity, unitCents }
    })
    const warehouse = cyclicItem(trade.warehouses, company === 'insumos' ? 0 : -1)
    const order = createOrder({ company, currency, date: day(daysAgo), supplier, warehouse, lines })
    trade.orders.push(order)
    return order
  }
}

function receiveOnTime({ day, workday }: Seed, daysAgo: number, order: Order) {
  if (workday(daysAgo - 2) < 0) return order
  for (const line of order.lines) line.received = line.quantity
  order.receivedOn = day(workday(daysAgo - 2))
  return order
}

function addSupplierPayment(
  seed: Seed,
  daysAgo: number,
  order: Order,
  method: PaymentMethod,
  share = 1,
): SupplierPayment {
  const { company, currency, supplier } = order
  const settled = Math.round(openCents(order) * share)
  const withholds = currency === 'ARS' && order.netCents > 400_000_000
  const withheldCents = withholds ? Math.round(order.netCents * share * INCOME_TAX_WITHHELD) : 0
  const payment: SupplierPayment = {
    kind: 'supplierPayment',
    id: '',
    company,
    currency,
    date: seed.day(daysAgo),
    supplier,
    order,
    cents: settled - withheldCents,
    withheldCents,
    method,
    reference: `Operación ${seed.random.between(100_000, 999_999)}`,
    ...(method === 'cheque'
      ? { account: null, bankedOn: null }
      : seed.transfer(order, daysAgo, ['galicia', 'galicia', 'bbva'])),
  }
  order.payments.push(payment)
  seed.trade.supplierPayments.push(payment)
  return payment
}

/**
 * Marks an order as received and as paid on time, unless those days are in the future. A check is written two weeks
 * before it is due.
 */
function receiveAndPayOrder(seed: Seed, daysAgo: number, order: Order) {
  const { termDays } = receiveOnTime(seed, daysAgo, order).supplier
  const due = termDays ? seed.workday(daysAgo - termDays) : daysAgo
  const byCheck = order.currency === 'ARS' && termDays >= 30 && seed.random.chance(0.34)
  const paid = byCheck ? seed.workday(due + 15) : due
  if (paid < 0) return
  const payment = addSupplierPayment(seed, paid, order, byCheck ? 'cheque' : 'transferencia')
  if (byCheck) addCheck(seed, payment, due)
}

/** Orders new goods twice a month, each time for half of a month's sales. Each supplier has its own days. */
function addRestockingOrders(
  seed: Seed,
  addOrder: ReturnType<typeof createOrderFunction>,
  company: keyof typeof MONTHLY_CARD_CENTS,
) {
  const { trade, day, workday, size } = seed
  const sales = Map.groupBy(
    trade.invoices.filter((invoice) => invoice.company === company),
    ({ date }) => monthOf(date),
  )
  const sold = new Map(
    [...sales].map(([month, own]) => [month, sumOf(own, (invoice) => billedCents(invoice) * (invoice.rate ?? 1))]),
  )
  // The first and the current month are incomplete, so use the sales of the months next to them.
  const [oldest, newest] = [monthOf(day(HISTORY_DAYS)), monthOf(day(0))]
  sold.set(oldest, sold.get(addMonths(oldest, 1)) ?? 0).set(newest, sold.get(addMonths(newest, -1)) ?? 0)
  const turns = Math.ceil((company === 'insumos' ? 8 : 4) * size)
  const allTurns = Array.from({ length: turns }, (_, turn) => turn)
  const turnsByDay = Map.groupBy(allTurns, (turn) => Math.floor((turn * 11) / turns))
  for (const daysAgo of seed.history) {
    const dayOfMonth = seed.dayOfMonth(daysAgo) - 1
    const ownTurns = turnsByDay.get(dayOfMonth % 14)
    if (!ownTurns || dayOfMonth >= 28 || workday(daysAgo) < 0) continue
    const first = (Number(day(daysAgo).slice(5, 7)) * 2 + Math.floor(dayOfMonth / 14)) * turns
    const invoiced = sold.get(monthOf(day(daysAgo))) ?? 0
    const inShops = daysAgo <= seed.daysSinceShopsOpened ? MONTHLY_CARD_CENTS[company] * size * priceLevel(daysAgo) : 0
    const perWeight =
      (COST_SHARE * (invoiced + inShops)) / 2 / sumOf(allTurns, (turn) => cyclicItem(SUPPLIER_WEIGHTS, first + turn))
    for (const turn of ownTurns) {
      const index = first + turn
      const purchase = {
        supplier: cyclicItem(trade.suppliers, index),
        company,
        cents: perWeight * cyclicItem(SUPPLIER_WEIGHTS, index),
      }
      receiveAndPayOrder(seed, workday(daysAgo), addOrder(workday(daysAgo), purchase))
    }
  }
}

function addUnusualOrders(seed: Seed, addOrder: ReturnType<typeof createOrderFunction>) {
  const { trade, size, workday } = seed
  const addSmallOrder = (daysAgo: number, index: number) =>
    addOrder(daysAgo, { supplier: cyclicItem(trade.suppliers, index), cents: 65_000_000 * size })
  for (const [index, late] of DAYS_OVERDUE.entries()) {
    const daysAgo = workday(late + cyclicItem(trade.suppliers, index % 4).termDays)
    const order = receiveOnTime(seed, daysAgo, addSmallOrder(daysAgo, index % 4))
    if (index === 2) addSupplierPayment(seed, workday(late), order, 'transferencia', 0.5)
  }
  receiveOnTime(
    seed,
    36,
    addOrder(36, { supplier: cyclicItem(trade.suppliers, IMPORTER), currency: 'USD', cents: 90_000 * size }),
  )
  addSmallOrder(0, 1).state = 'borrador'
  addSmallOrder(1, 3)
  Object.assign(addSmallOrder(workday(21), 2), { state: 'cancelada', remarks: 'El proveedor no tenía stock.' })
  const partial = Object.assign(addSmallOrder(workday(8), 0), {
    state: 'recibida_parcial',
    remarks: 'El resto llega en otro envío.',
  })
  for (const line of partial.lines) line.received = Math.ceil(line.quantity / 2)
  cyclicItem(partial.lines, -1).received = 0

  const huge = addOrder(workday(135), { supplier: cyclicItem(trade.suppliers, 0), cents: 3_400_000_000 * size })
  huge.remarks = 'Compra anticipada, antes del aumento de lista.'
  receiveAndPayOrder(seed, workday(135), huge)

  trade.supplierPayments.push({
    kind: 'supplierPayment',
    id: '',
    company: 'insumos',
    currency: 'ARS',
    date: seed.day(workday(10)),
    supplier: cyclicItem(trade.suppliers, 0),
    order: null,
    cents: Math.round(25_000_000 * size),
    withheldCents: 0,
    method: 'transferencia',
    reference: 'Anticipo',
    ...seed.transfer(huge, workday(10), ['galicia']),
  })
}

export function seedOrders(seed: Seed) {
  const { trade, size, random, workday } = seed
  const addOrder = createOrderFunction(seed)
  addRestockingOrders(seed, addOrder, 'insumos')
  if (trade.issuers.some(({ id }) => id === 'logistica')) addRestockingOrders(seed, addOrder, 'logistica')
  for (const daysAgo of seed.history.filter((daysAgo) => daysAgo % 30 === 9).map(workday)) {
    const cents = random.between(70_000, 130_000) * size
    receiveAndPayOrder(
      seed,
      daysAgo,
      addOrder(daysAgo, { supplier: cyclicItem(trade.suppliers, IMPORTER), currency: 'USD', cents }),
    )
  }
  addUnusualOrders(seed, addOrder)
  sortAndNumber(trade.orders, 'oc')
  sortAndNumber(trade.supplierPayments, 'pago')
  for (const [index, order] of trade.orders.entries()) {
    order.number = index + 1
    if (order.receivedOn) markOrderReceived(order, order.receivedOn)
  }
}
