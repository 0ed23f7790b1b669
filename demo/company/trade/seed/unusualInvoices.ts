// Invoices in every state and every unusual situation, so that the sample contains them on any day.
import { markCheckUnpaid } from '../checks.ts'
import type { Product } from '../records.ts'
import type { Invoice } from '../transactions.ts'
import { ARCA_OBJECTIONS, FINAL_CONSUMER } from '../vouchers.ts'
import { addCheck } from './checks.ts'
import { addPayment } from './collections.ts'
import { addNote, addSampleSale } from './invoices.ts'
import { cyclicItem, type Seed } from './seed.ts'

/** How many days ago some unpaid invoices and orders were due: one number for each age bucket. -12 is in 12 days. */
export const DAYS_OVERDUE = [-12, 14, 44, 73, 128]

export function seedUnusualInvoices(seed: Seed) {
  const { trade, workday } = seed
  const customerAt = (index: number) => cyclicItem(trade.customers, index)
  // Use small amounts. Otherwise the last months would have the highest sales.
  const itemsFor = (index: number): Array<[Product, number]> => [
    [cyclicItem(trade.products, index % 10), Math.ceil(seed.random.between(20, 45) * Math.min(1, seed.size))],
  ]
  const addSale = (daysAgo: number, index: number, rest?: Partial<Invoice>) =>
    Object.assign(addSampleSale(seed, daysAgo, { customer: customerAt(index), items: itemsFor(Math.abs(index)) }), rest)

  for (const [index, late] of DAYS_OVERDUE.entries()) {
    const [pesos, dollars] = [customerAt(cyclicItem([5, 3, 0, 12, 17], index)), customerAt(6 + (index % 2))]
    addSampleSale(seed, workday(late + pesos.termDays), { customer: pesos, items: itemsFor(index) })
    addSampleSale(seed, workday(late + dollars.termDays), {
      customer: dollars,
      currency: 'USD',
      items: itemsFor(index),
    })
  }
  addPayment(seed, workday(8), addSale(workday(52), 1), 'transferencia', 0.4)
  addNote(seed, workday(6), addSale(workday(11), 2), 'credit')
  addNote(seed, workday(7), addSale(workday(16), 4), 'debit')
  const counter = addSampleSale(seed, workday(5), {
    customer: FINAL_CONSUMER,
    items: [[cyclicItem(trade.products, 5), 4]],
  })
  addPayment(seed, workday(5), counter, 'efectivo')

  const addPaymentByCheck = (index: number, dueAgo: number) =>
    addCheck(seed, addPayment(seed, workday(dueAgo + 30), addSale(workday(dueAgo + 55), index), 'cheque'), dueAgo)
  const bounced = addPaymentByCheck(13, 0)
  markCheckUnpaid(bounced, 'rechazado', 'Rechazado sin fondos')
  Object.assign(bounced.payment ?? {}, { voided: true })
  for (const late of [addPaymentByCheck(14, 4), addPaymentByCheck(15, 11)]) {
    markCheckUnpaid(late, 'activo')
    late.undeposited = true
  }
  addPaymentByCheck(16, 0)
  addPaymentByCheck(18, workday(-2))
  markCheckUnpaid(addPaymentByCheck(19, workday(-22)), 'pendiente', 'Pendiente de aceptación')

  addSale(9, 20, { state: 'cancelled' })
  addSale(3, -1, { state: 'rejected', error: ARCA_OBJECTIONS.rejected })
  addSale(1, -2, { state: 'review', error: ARCA_OBJECTIONS.review })
  addSale(2, 5, { state: 'draft' })
  addSale(1, 0, { state: 'draft' })
  const unpriced = addSale(0, 10, { state: 'draft', incomplete: true, netCents: 0, vatCents: 0, totalCents: 0 })
  Object.assign(cyclicItem(unpriced.lines, 0), { unitCents: null, netCents: 0, vatCents: 0 })
  addSale(0, 11, { state: 'processing' })
  addSale(0, 3, { state: 'queued' })
  for (const daysAgo of [19, 4])
    addSampleSale(seed, daysAgo, { customer: customerAt(8), issuer: cyclicItem(trade.issuers, -1) })
}
