// Invoices that two years of ordinary sales would not contain, or not on every date.
import { markUnpaid } from '../checks.ts'
import type { Product } from '../records.ts'
import type { Invoice } from '../transactions.ts'
import { ARCA_OBJECTIONS, FINAL_CONSUMER } from '../vouchers.ts'
import { writeCheck } from './checks.ts'
import { pay } from './collections.ts'
import { addSampleSale, correct } from './invoices.ts'
import { cyclicItem, type Seed } from './seed.ts'

/** One for each age bucket. */
export const DAYS_OVERDUE = [-12, 14, 44, 73, 128]

export function seedOddInvoices(seed: Seed) {
  const { trade, workday } = seed
  const customer = (at: number) => cyclicItem(trade.customers, at)
  // Use small amounts, so that these invoices do not make the last months the best ones.
  const items = (at: number): Array<[Product, number]> => [
    [cyclicItem(trade.products, at % 10), Math.ceil(seed.random.between(20, 45) * Math.min(1, seed.size))],
  ]
  const sale = (ago: number, at: number, rest?: Partial<Invoice>) =>
    Object.assign(addSampleSale(seed, ago, { customer: customer(at), items: items(Math.abs(at)) }), rest)

  for (const [at, late] of DAYS_OVERDUE.entries()) {
    const [pesos, dollars] = [customer(cyclicItem([5, 3, 0, 12, 17], at)), customer(6 + (at % 2))]
    addSampleSale(seed, workday(late + pesos.termDays), { customer: pesos, items: items(at) })
    addSampleSale(seed, workday(late + dollars.termDays), { customer: dollars, currency: 'USD', items: items(at) })
  }
  pay(seed, workday(8), sale(workday(52), 1), 'transferencia', 0.4)
  correct(seed, workday(6), sale(workday(11), 2), 'credit')
  correct(seed, workday(7), sale(workday(16), 4), 'debit')
  const counter = addSampleSale(seed, workday(5), {
    customer: FINAL_CONSUMER,
    items: [[cyclicItem(trade.products, 5), 4]],
  })
  pay(seed, workday(5), counter, 'efectivo')

  const checkOf = (at: number, dueAgo: number) =>
    writeCheck(seed, pay(seed, workday(dueAgo + 30), sale(workday(dueAgo + 55), at), 'cheque'), dueAgo)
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
  for (const ago of [19, 4]) addSampleSale(seed, ago, { customer: customer(8), issuer: cyclicItem(trade.issuers, -1) })
}
