/*
 * Builds the household that each user starts with and keeps it for the routes and the month view.
 * Users of a sample organization get six months of movements made from the tables below, together
 * with limits, subscriptions and accounts, while others start empty. The tables hold whole units,
 * and everything that is stored is in cents.
 */
import type { BudgetForm } from '#core/api/personalFinance.ts'
import type {
  PersonalAccount,
  PersonalMovement,
  PersonalPaymentMethod,
  PersonalSubscription,
} from '#core/api/personalFinanceRecords.ts'
import { addDays, addMonths, monthOf } from '#locale/calendar.ts'
import type { User } from '../../accounts.ts'
import { createRandomGenerator } from '../../company/random.ts'
import { statePerOwner } from '../../demo.ts'

/** A movement as the user entered it: with its whole amount, on the day of its first installment. */
export type Movement = Omit<PersonalMovement, 'installmentNumber' | 'monthImpactCents'> & { amountCents: number }

type Household = {
  movements: Movement[]
  limits: BudgetForm[]
  subscriptions: PersonalSubscription[]
  accounts: PersonalAccount[]
}

// Amounts in these tables are whole pesos or dollars.
type Row = [day: number, title: string, category: string, method: PersonalPaymentMethod, amount: number]

const EVERYDAY_EXPENSES: Row[] = [
  [2, 'Supermercado', 'Alimentación', 'debito', 148_300],
  [4, 'Nafta', 'Transporte', 'debito', 52_000],
  [7, 'Cena con amigos', 'Salidas', 'credito', 78_500],
  [9, 'Verdulería', 'Alimentación', 'efectivo', 31_400],
  [12, 'Luz y gas', 'Servicios', 'billetera', 74_900],
  [16, 'Supermercado', 'Alimentación', 'debito', 162_700],
  [19, 'Farmacia', 'Salud', 'billetera', 23_800],
  [22, 'Cine y pizza', 'Salidas', 'billetera', 56_000],
]

/**
 * The amount is the price of the whole purchase. The fridge costs 1,380,000 in 12 installments, or
 * 115,000 a month, and the current month has its fifth.
 */
const PURCHASES: Array<[monthsAgo: number, installments: number, card: string, ...Row]> = [
  [4, 12, 'Visa Galicia', 14, 'Heladera', 'Compras', 'credito', 1_380_000],
  [2, 6, 'Mastercard BBVA', 20, 'Pasajes a Salta', 'Viajes', 'credito', 564_000],
  [0, 3, 'Visa Galicia', 11, 'Zapatillas', 'Compras', 'credito', 160_000],
]

/**
 * The optional last element replaces fields of the subscription. It also keeps the row from
 * producing movements, so the yearly and the inactive ones appear only as subscriptions.
 */
const FIXED_EXPENSES: Array<[...Row, Partial<PersonalSubscription>?]> = [
  [5, 'Alquiler', 'Vivienda', 'transferencia', 720_000],
  [10, 'Prepaga', 'Salud', 'debito', 186_000],
  [15, 'Internet y celular', 'Servicios', 'credito', 48_500],
  [18, 'Series y música', 'Suscripciones', 'credito', 17_900],
  [31, 'Copias en la nube', 'Suscripciones', 'credito', 36, { frequency: 'anual', currency: 'USD' }],
  [1, 'Gimnasio', 'Salud', 'debito', 42_000, { active: false }],
]

/** In the current month, one limit is nearly reached, one is exceeded and two are kept. */
const LIMITS = { Alimentación: 390_000, Salidas: 120_000, Transporte: 110_000, Servicios: 180_000 }

/**
 * The loan is written as a positive number. Its kind, `deuda`, is what makes the month view
 * subtract it.
 */
const ACCOUNTS: Array<[name: string, PersonalAccount['kind'], balance: number, currency?: string]> = [
  ['Caja de ahorro', 'banco', 1_264_800],
  ['Cuenta corriente', 'banco', -86_400],
  ['Billetera del celular', 'billetera', 93_250],
  ['Plazo fijo', 'inversion', 3_500_000],
  ['Préstamo del auto', 'deuda', 2_150_000],
  ['Ahorros en dólares', 'banco', 4_850, 'USD'],
]

function sampleMovements({ username }: User, today: string): Movement[] {
  const random = createRandomGenerator(username)
  const movements: Movement[] = []
  function addMovement(
    monthsAgo: number,
    [day, title, category, paymentMethod, amount]: Row,
    more?: Partial<Movement>,
  ) {
    // Fit the current month into the days that have passed, so that it is never empty.
    const offset = Math.floor((day - 1) * (monthsAgo ? 1 : Math.min(1, Number(today.slice(8)) / 22)))
    // On the 18th, a row for day 16 gets an offset of floor(15 × 18 / 22) = 12 and falls on the
    // 13th. The divisor matches the latest day among the rows that produce movements. A row for
    // day 23 could land on tomorrow.
    const date = addDays(`${addMonths(monthOf(today), -monthsAgo)}-01`, offset)
    const usual = { kind: 'expense', currency: 'ARS', installmentsTotal: 1, cardName: '' } as const
    const id = `mov-${movements.length + 1}`
    // `more` comes last so that it can replace the usual values, such as the currency or the
    // amount.
    movements.push({ ...usual, id, date, title, category, paymentMethod, amountCents: amount * 100, ...more })
  }

  // Go from the oldest month to the newest, because the month view takes a later position in the
  // list as the more recent entry.
  for (let ago = 5; ago >= 0; ago--) {
    // The salary rises by 45,000 a month, from 2,225,000 five months ago to 2,450,000 now.
    addMovement(ago, [1, 'Sueldo', 'Sueldo', 'transferencia', 2_450_000 - ago * 45_000], { kind: 'income' })
    addMovement(ago, [8, 'Clases particulares', 'Honorarios', 'transferencia', 150], {
      kind: 'income',
      currency: 'USD',
    })
    // Past months vary by a percentage, and whole pesos times a percentage are already cents:
    // 52,000 × 90 is 4,680,000 cents, or 46,800 pesos. The current month uses the exact amounts,
    // on which the percentages of the limits depend.
    for (const row of EVERYDAY_EXPENSES)
      addMovement(ago, row, ago ? { amountCents: row[4] * random.between(70, 110) } : {})
    for (const [day, title, category, method, amount, unusual] of FIXED_EXPENSES) {
      if (!unusual) addMovement(ago, [day, title, category, method, amount])
    }
  }
  for (const [ago, installmentsTotal, cardName, ...row] of PURCHASES)
    addMovement(ago, row, { installmentsTotal, cardName })
  return movements
}

/**
 * The routes change the returned object directly, so they must get the stored household and not a
 * copy.
 */
export const householdOf = statePerOwner((user: User, demo): Household => {
  if (!user.organization.sample) return { movements: [], limits: [], subscriptions: [], accounts: [] }
  // In the subscriptions, `unusual` is spread last, so that it overrides the peso, the monthly
  // frequency and the active state.
  return {
    movements: sampleMovements(user, demo.today()),
    limits: Object.entries(LIMITS).map(([category, limit]) => ({ category, currency: 'ARS', limitCents: limit * 100 })),
    subscriptions: FIXED_EXPENSES.map(([billingDay, title, category, paymentMethod, amount, unusual], index) => ({
      id: `fijo-${index + 1}`,
      title,
      category,
      paymentMethod,
      billingDay,
      amountCents: amount * 100,
      currency: 'ARS',
      frequency: 'mensual',
      active: true,
      ...unusual,
    })),
    accounts: ACCOUNTS.map(([name, kind, balance, currency = 'ARS'], index) => ({
      id: `cuenta-${index + 1}`,
      name,
      kind,
      currency,
      balanceCents: balance * 100,
    })),
  }
})
