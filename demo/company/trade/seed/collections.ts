import type { AccountId } from '../accounts.ts'
import { openCents } from '../calculations.ts'
import type { Invoice, Payment, PaymentMethod } from '../transactions.ts'
import { addCheck } from './checks.ts'
import { LARGE_CUSTOMERS } from './masterData.ts'
import { cyclicItem, type Seed } from './seed.ts'

const COLLECTING: AccountId[] = ['galicia', 'galicia', 'galicia', 'galicia', 'galicia', 'bbva', 'bbva', 'santander']
const GROSS_INCOME_TAX = 0.025

/** Returns the customer's rank by size. The largest is 0. */
const customerRankOf = ({ customer }: Invoice) => Number(customer.id.slice('cli-'.length)) - 1

/** Adds a payment for a share of the open amount. The large customers withhold tax. */
export function addPayment(seed: Seed, daysAgo: number, invoice: Invoice, method: PaymentMethod, share = 1): Payment {
  const { company, currency, netCents, totalCents } = invoice
  const settled = Math.round(openCents(invoice) * share)
  const withholds = customerRankOf(invoice) < LARGE_CUSTOMERS && currency === 'ARS' && method === 'transferencia'
  const withheld = withholds ? Math.round((settled * GROSS_INCOME_TAX * netCents) / totalCents) : 0
  const payment: Payment = {
    kind: 'payment',
    id: '',
    company,
    currency,
    date: seed.day(daysAgo),
    invoice,
    cents: settled - withheld,
    withholdings: withheld ? [{ name: 'IIBB Buenos Aires', cents: withheld }] : [],
    method,
    reference: `${method === 'efectivo' ? 'Recibo' : 'Operación'} ${seed.random.between(100_000, 999_999)}`,
    voided: false,
    ...(method === 'transferencia' ? seed.transfer(invoice, daysAgo, COLLECTING) : { account: null, bankedOn: null }),
  }
  invoice.payments.push(payment)
  seed.trade.payments.push(payment)
  return payment
}

/**
 * Adds the payment of an invoice as this customer usually pays, unless its date is in the future. The four largest
 * customers pay late.
 */
export function addUsualPayment(seed: Seed, daysAgo: number, invoice: Invoice) {
  const { random, workday } = seed
  const rank = customerRankOf(invoice)
  const lateDays = rank < 4 ? 40 : cyclicItem([0, 0, 3, 0, 8, 0, 25], rank)
  const paid = workday(daysAgo - invoice.customer.termDays - random.between(-5, lateDays))
  const way = invoice.currency === 'ARS' ? random.between(1, 100) : 100
  if (paid < 0) return
  if (way <= 12)
    addCheck(seed, addPayment(seed, paid, invoice, 'cheque'), workday(paid - random.pick([1, 15, 30, 30, 45])))
  else if (way <= 14) addPayment(seed, paid, invoice, 'efectivo')
  else if (way <= 19) {
    addPayment(seed, paid, invoice, 'transferencia', 0.5)
    if (workday(paid - 20) >= 0) addPayment(seed, workday(paid - 20), invoice, 'transferencia')
  } else addPayment(seed, paid, invoice, 'transferencia')
}
