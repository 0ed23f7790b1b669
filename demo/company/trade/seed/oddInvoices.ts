// Unusual invoices, so that every state occurs on every date.
import { markUnpaid } from '../checks.ts'
import type { Product } from '../records.ts'
import type { Invoice } from '../transactions.ts'
import { ARCA_OBJECTIONS, FINAL_CONSUMER } from '../vouchers.ts'
import { addCheck } from './checks.ts'
import { addPayment } from './collections.ts'
import { addNote, addSampleSale } from './invoices.ts'
import { cyclicItem, type Seed } from './seed.ts'

/** How many days ago each of these invoices was due: one for each age bucket. */
export const DAYS_OVERDUE = [-12, 14, 44, 73, 128]

export function seedUnusualInvoices(seed: Seed) {
  const { trade, workday } = seed
  const customer = (index: number) => cyclicItem(trade.customers, index)
  // Use small amounts, so that these invoices do not make the last months the best ones.
  const items = (index: number): Array<[Product, number]> => [
    [cyclicItem(trade.products, index % 10), Math.ceil(seed.random.between(20, 45) * Math.min(1, seed.size))],
  ]
  const sale = (daysAgo: number, index: number, rest?: Partial<Invoice>) =>
    Object.assign(addSampleSale(seed, daysAgo, { customer: customer(index), items: items(Math.abs(index)) }), rest)

  for (const [index, late] of DAYS_OVERDUE.entries()) {
    const [pesos, dollars] = [customer(cyclicItem([5, 3, 0, 12, 17], index)), customer(6 + (index % 2))]
    addSampleSale(seed, workday(late + pesos.termDays), { customer: pesos, items: items(index) })
    addSampleSale(seed, workday(late + dollars.termDays), { customer: dollars, currency: 'USD', items: items(index) })
  }
  addPayment(seed, workday(8), sale(workday(52), 1), 'transferencia', 0.4)
  addNote(seed, workday(6), sale(workday(11), 2), 'credit')
  addNote(seed, workday(7), sale(workday(16), 4), 'debit')
  const counter = addSampleSale(seed, workday(5), {
    customer: FINAL_CONSUMER,
    items: [[cyclicItem(trade.products, 5), 4]],
  })
  addPayment(seed, workday(5), counter, 'efectivo')

  const checkOf = (index: number, dueAgo: number) =>
    addCheck(seed, addPayment(seed, workday(dueAgo + 30), sale(workday(dueAgo + 55), index), 'cheque'), dueAgo)
  const bounced = checkOf(13, 0)
  markUnpaid(bounced, 'rechazado', 'Rechazado sin fondos')
  Object.assign(bounced.payment ?? {}, { voided: true })
  for (const late of [checkOf(14, 4), checkOf(15, 11)]) {
    markUnpaid(late, 'activo')
    late.undeposited = true
  }
  checkOf(16, 0)
  checkOf(18, workday(-2))
  markUnpaid(checkOf(19, workday(-22)), 'pendiente', 'Pendiente de aceptación')

  sale(9, 20, { state: 'cancelled' })
  sale(3, -1, { state: 'rejected', error: ARCA_OBJECTIONS.rejected })
  sale(1, -2, { state: 'review', error: ARCA_OBJECTIONS.review })
  sale(2, 5, { state: 'draft' })
  sale(1, 0, { state: 'draft' })
  const unpriced = sale(0, 10, { state: 'draft', incomplete: true, netCents: 0, vatCents: 0, totalCents: 0 })
  Object.assign(cyclicItem(unpriced.lines, 0), { unitCents: null, netCents: 0, vatCents: 0 })
  sale(0, 11, { state: 'processing' })
  sale(0, 3, { state: 'queued' })
  for (const daysAgo of [19, 4])
    addSampleSale(seed, daysAgo, { customer: customer(8), issuer: cyclicItem(trade.issuers, -1) })
}
