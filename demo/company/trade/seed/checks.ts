import { daysBetween } from '#locale/calendar.ts'
import { taxIdOf } from '../../identifiers.ts'
import { ACCOUNTS } from '../accounts.ts'
import type { Check, Payment, SupplierPayment } from '../papers.ts'
import { accountFor, type Seed } from './seed.ts'

const OTHER_BANKS = ['Banco Provincia', 'Banco Nación', 'Banco Credicoop', 'Banco Macro', 'Banco Galicia', 'BBVA']
const TRUCK_CENTS = 21_800_000_000

/** Each bank has its own words. */
function statusOf({ account, direction, state }: Check) {
  const paid = state === 'pagado'
  if (ACCOUNTS[account].platform !== 'Galicia') return paid ? 'PAGADO' : 'ACTIVO'
  if (direction === 'recibido') return paid ? 'Acreditado' : 'En custodia'
  return paid ? 'Debitado' : 'Por debitar'
}

/** Adds the check with which a payment was made. One that was due before today has been paid. */
export function writeCheck({ trade, random, day }: Seed, payment: Payment | SupplierPayment, dueAgo: number): Check {
  const { company, currency, date, cents } = payment
  const received = payment.kind === 'payment'
  const due = day(dueAgo)
  const check: Check = {
    kind: 'check',
    id: '',
    company,
    currency,
    date,
    direction: received ? 'recibido' : 'emitido',
    type: daysBetween(date, due) > 5 ? 'CPD' : 'CC',
    number: String(random.between(10_000_000, 89_999_999)),
    account: accountFor(random, payment, ['galicia', 'galicia', 'bbva']),
    drawnOn: received ? random.pick(OTHER_BANKS) : null,
    party: received ? payment.invoice.customer : payment.supplier,
    concept: received ? 'Cobro de factura' : 'Pago a proveedor',
    due,
    cents,
    status: '',
    state: dueAgo > 0 ? 'pagado' : 'activo',
    payment,
    bankedOn: dueAgo > 0 ? due : null,
  }
  check.status = statusOf(check)
  payment.account = check.account
  payment.reference = `Cheque ${check.number}`
  trade.checks.push(check)
  return check
}

/** Else a check that the bank has reported would still count among those to come. */
export function markPaid(check: Check) {
  check.state = 'pagado'
  check.status = statusOf(check)
}

/** As if the bank had not paid it. */
export function leaveUnpaid(check: Check, state: Check['state'], status?: string) {
  Object.assign(check, { state, bankedOn: null })
  check.status = status ?? statusOf(check)
}

/** Those that no payment explains: the truck's, and what the bank reports only in part. */
export function seedLooseChecks({ trade, random, size, day, workday }: Seed) {
  const add = (ago: number, rest: Partial<Check>) =>
    trade.checks.push({
      kind: 'check',
      id: '',
      company: 'insumos',
      currency: 'ARS',
      date: day(ago),
      direction: 'recibido',
      type: 'CPD',
      number: String(random.between(10_000_000, 89_999_999)),
      account: 'galicia',
      drawnOn: null,
      party: null,
      concept: null,
      due: day(workday(ago - 30)),
      cents: null,
      status: 'En custodia',
      state: 'activo',
      payment: null,
      bankedOn: null,
      ...rest,
    })
  add(12, {
    direction: 'emitido',
    status: 'Por debitar',
    party: { name: 'Camiones del Sur', taxId: taxIdOf(random) },
    concept: 'Compra de un camión',
    due: day(workday(-42)),
    cents: Math.round(TRUCK_CENTS * size),
  })
  add(9, { drawnOn: 'Banco Provincia' })
  add(6, { number: null, type: null, due: null, cents: 18_450_000 })
}
