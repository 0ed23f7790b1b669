import { dollarRateOn } from '../../calendar.ts'
import { priceLevel } from '../../scale.ts'
import { sumOf } from '../../sums.ts'
import { bestSellersOf } from '../catalogue.ts'
import { addVat, createBlankInvoice, netPriceOf } from '../newRecords.ts'
import type { Currency, Customer, Issuer, Product } from '../records.ts'
import type { Invoice, InvoiceLine } from '../transactions.ts'
import { addUsualPayment } from './collections.ts'
import { cyclicItem, type Seed } from './seed.ts'

const INVOICES_A_WORKING_DAY = 2.65
const DOLLAR_CUSTOMERS = ['cli-7', 'cli-8']

/** The invoices that repeat every month: the customer's index, the day, and the index and quantity of a best seller. */
export const MONTHLY_INVOICES = [
  { kind: 'contract', id: 'contrato-1', customer: 1, dayOfMonth: 1, product: 2, quantity: 40 },
  { kind: 'contract', id: 'contrato-2', customer: 2, dayOfMonth: 5, product: 16, quantity: 24 },
  { kind: 'contract', id: 'contrato-3', customer: 9, dayOfMonth: 10, product: 11, quantity: 36 },
  { kind: 'schedule', id: 'programada-1', customer: 4, dayOfMonth: 15, product: 4, quantity: 12 },
  { kind: 'schedule', id: 'programada-2', customer: 8, dayOfMonth: 20, product: 1, quantity: 10 },
] as const

function createLine(product: Product, quantity: number, unitCents: number): InvoiceLine {
  const netCents = quantity * unitCents
  const { name: description, vatBp } = product
  return { product, description, quantity, unitCents, vatBp, netCents, vatCents: addVat(netCents, vatBp) - netCents }
}

function setLinesAndTotals(invoice: Invoice, lines: InvoiceLine[]): Invoice {
  invoice.lines = lines
  invoice.netCents = sumOf(lines, ({ netCents }) => netCents)
  invoice.vatCents = sumOf(lines, ({ vatCents }) => vatCents)
  invoice.totalCents = invoice.netCents + invoice.vatCents
  return invoice
}

type Sale = { customer: Customer; currency?: Currency; issuer?: Issuer; items?: Array<[Product, number]> }

/** Adds an issued invoice with the date and the prices of that day. */
export function addSampleSale(
  { trade, random, day }: Seed,
  daysAgo: number,
  { customer, currency = 'ARS', issuer = cyclicItem(trade.issuers, 0), items }: Sale,
) {
  const invoice = createBlankInvoice({ issuer, customer, currency, date: day(daysAgo) })
  const bestSellers = bestSellersOf(trade)
  const chosen = new Set(Array.from({ length: random.between(2, 4) }, () => random.pick(bestSellers)))
  const bought =
    items ?? [...chosen].map((product) => [product, random.between(4, 24) * (currency === 'USD' ? 2 : 1)] as const)
  const unitCentsOf = (product: Product) => {
    const cents = (netPriceOf(product) ?? 0) * priceLevel(daysAgo)
    return currency === 'USD' ? Math.round(cents / dollarRateOn(invoice.date)) : Math.round(cents / 1000) * 1000
  }
  invoice.state = 'issued'
  invoice.store = random.pick(trade.stores.filter(({ company }) => company === issuer.company))
  trade.invoices.push(invoice)
  const lines = bought.map(([product, quantity]) => createLine(product, quantity, unitCentsOf(product)))
  // Only a registered taxpayer charges VAT.
  return setLinesAndTotals(
    invoice,
    issuer.taxCondition === 'registered' ? lines : lines.map((line) => ({ ...line, vatCents: 0 })),
  )
}

/** Adds a credit note for returned goods of the invoice's first line, or a debit note for additional ones. */
export function addNote({ trade, day }: Seed, daysAgo: number, invoice: Invoice, kind: 'credit' | 'debit') {
  const { product, quantity, unitCents } = cyclicItem(invoice.lines, 0)
  const note = setLinesAndTotals(createBlankInvoice({ ...invoice, date: day(daysAgo) }), [
    createLine(product as Product, Math.ceil(quantity / 4), unitCents ?? 0),
  ])
  const type = invoice.type + (kind === 'credit' ? 2 : 1)
  Object.assign(note, {
    state: 'issued',
    type,
    associated: invoice,
    store: invoice.store,
    due: note.date,
    rate: invoice.rate,
  })
  invoice.notes.push(note)
  trade.invoices.push(note)
}

export function seedInvoices(seed: Seed) {
  const { trade, random, size, workday } = seed
  const regulars = trade.customers.filter(({ arcaResult }) => !arcaResult)
  const second = trade.issuers.find(({ id }) => id === 'logistica')
  const monthlyByDay = Map.groupBy(MONTHLY_INVOICES, ({ dayOfMonth }): number => dayOfMonth)
  let invoicesToday = 0
  for (const daysAgo of seed.history) {
    for (const { kind, id, customer, product, quantity } of monthlyByDay.get(seed.dayOfMonth(daysAgo)) ?? []) {
      const items: Sale['items'] = [[cyclicItem(trade.products, product), Math.ceil(quantity * size)]]
      const invoice = addSampleSale(seed, daysAgo, { customer: cyclicItem(regulars, customer), items })
      invoice.origin = { kind, id }
      addUsualPayment(seed, daysAgo, invoice)
    }
    if (workday(daysAgo) === daysAgo) invoicesToday += INVOICES_A_WORKING_DAY * size * (random.between(60, 140) / 100)
    for (; invoicesToday >= 1; invoicesToday -= 1) {
      const drawn = random.pickFavoringFirst(regulars)
      const customer = drawn.active || daysAgo > 240 ? drawn : cyclicItem(regulars, 3)
      const currency = DOLLAR_CUSTOMERS.includes(customer.id) ? 'USD' : 'ARS'
      const issuer = currency === 'ARS' && random.chance(0.16) ? second : undefined
      const invoice = addSampleSale(seed, daysAgo, { customer, currency, issuer })
      const corrected = workday(daysAgo - 2)
      if (corrected >= 0 && random.chance(0.03))
        addNote(seed, corrected, invoice, random.chance(0.8) ? 'credit' : 'debit')
      addUsualPayment(seed, daysAgo, invoice)
    }
  }
}
