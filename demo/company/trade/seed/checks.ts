import { randomTaxId } from '../../identifiers.ts'
import { createCheck, markCheckPaid } from '../checks.ts'
import type { Check, Payment, SupplierPayment } from '../transactions.ts'
import { pickAccountFor, type Seed } from './seed.ts'

const OTHER_BANKS = ['Banco Provincia', 'Banco Nación', 'Banco Credicoop', 'Banco Macro', 'Banco Galicia', 'BBVA']
const TRUCK_CENTS = 14_000_000_000

/** Adds the check for a payment. A check that was due before today has been paid. */
export function addCheck({ trade, random, day }: Seed, payment: Payment | SupplierPayment, dueAgo: number): Check {
  const number = String(random.between(10_000_000, 89_999_999))
  payment.account = pickAccountFor(random, payment, ['galicia', 'galicia', 'bbva'])
  payment.reference = `Cheque ${number}`
  const check = createCheck(payment, day(dueAgo), number)
  if (check.direction === 'recibido') check.drawnOn = random.pick(OTHER_BANKS)
  if (dueAgo > 0) {
    check.bankedOn = check.due
    markCheckPaid(check)
  }
  trade.checks.push(check)
  return check
}

/** Adds checks without a payment: one for a truck, and some for which the bank reports incomplete data. */
export function seedLooseChecks({ trade, random, size, day, workday }: Seed) {
  const addLooseCheck = (daysAgo: number, rest: Partial<Check>) =>
    trade.checks.push({
      kind: 'check',
      id: '',
      company: 'insumos',
      currency: 'ARS',
      date: day(daysAgo),
      direction: 'recibido',
      type: 'CPD',
      number: String(random.between(10_000_000, 89_999_999)),
      account: 'galicia',
      drawnOn: null,
      counterparty: null,
      concept: null,
      due: day(workday(daysAgo - 30)),
      cents: null,
      status: 'En custodia',
      state: 'activo',
      payment: null,
      bankedOn: null,
      ...rest,
    })
  addLooseCheck(12, {
    direction: 'emitido',
    status: 'Por debitar',
    counterparty: { name: 'Camiones del Sur', taxId: randomTaxId(random) },
    concept: 'Compra de un camión',
    due: day(workday(-42)),
    cents: Math.round(TRUCK_CENTS * size),
  })
  addLooseCheck(9, { drawnOn: 'Banco Provincia' })
  addLooseCheck(6, { number: null, type: null, due: null, cents: 18_450_000 })
}
