// Bank movements without an invoice or payment: wages, bank charges, and transfers to and from the investment fund.
import { addDays, addMonths, daysBetween, monthOf } from '#locale/calendar.ts'
import { nearestWorkingDay } from '../calendar.ts'
import type { Company } from '../company.ts'
import {
  countSalariesPaidFor,
  daysSinceShopsOpened,
  EMPLOYER_PERCENT,
  HISTORY_DAYS,
  MONTHLY_SHOP_WAGE_CENTS,
  MONTHLY_WAGE_CENTS,
  priceLevel,
} from '../scale.ts'
import { sumOf } from '../sums.ts'
import { hasBankReported, minimumBalanceCents } from './bankAccounts.ts'
import { applyRate, CHARGES, type ChargeCode, VAT_BP } from './concepts.ts'
import { addReportedMovement } from './movements.ts'
import type { BankAccount, BankMovement, BankOperation, Money } from './records.ts'

const MAINTENANCE_CENTS = 6_800_000
const WEEK_DAYS = 7

type OwnFields<Operation> = Operation extends unknown
  ? Omit<Operation, 'id' | 'company' | 'currency' | 'account'>
  : never

/** Adds an operation and its bank movement, unless the bank has not reported that day yet. */
export function addOperation(money: Money, account: BankAccount, fields: OwnFields<BankOperation>) {
  if (!fields.cents || !hasBankReported(account, fields.date)) return
  const { company, currency, id } = account
  const operation = { id: `ope-${money.operations.length + 1}`, company, currency, account: id, ...fields }
  money.operations.push(operation)
  addReportedMovement(money, operation, operation.date)
}

export const firstHistoryDay = ({ seededOn }: Company) => addDays(seededOn, -HISTORY_DAYS)

/** Returns one day for each month of the history: the first working day from `dayOfMonth` on. */
export function listMonthlyWorkingDays(company: Company, dayOfMonth: number) {
  const first = firstHistoryDay(company)
  return Array.from({ length: 25 }, (_, index) => addMonths(monthOf(first), index))
    .map((month) => nearestWorkingDay(`${month}-${String(dayOfMonth).padStart(2, '0')}`))
    .filter((day) => day >= first && day <= company.seededOn)
}

const PAYDAY = 4
/** Returns the day on which the salaries of a month are paid. */
export const paydayOf = (month: string) => nearestWorkingDay(`${addMonths(month, 1)}-0${PAYDAY}`)

/** Salaries are multiples of this amount, so that half a salary, deductions and employer charges need no rounding. */
export const SALARY_STEP_CENTS = 5000

/** Returns the total salaries of a legal company at the prices of that day, without employer charges. */
export function calculateTotalSalaries(company: Company, owner: keyof typeof MONTHLY_WAGE_CENTS, date: string) {
  const daysAgo = daysBetween(date, company.seededOn)
  const wages =
    MONTHLY_WAGE_CENTS[owner] + (daysAgo <= daysSinceShopsOpened(company) ? MONTHLY_SHOP_WAGE_CENTS[owner] : 0)
  const cents = (wages * company.size * priceLevel(daysAgo)) / (1 + EMPLOYER_PERCENT / 100)
  return Math.round(cents / SALARY_STEP_CENTS) * SALARY_STEP_CENTS
}

export function payWages(company: Company, money: Money, account: BankAccount) {
  const owner = account.company as keyof typeof MONTHLY_WAGE_CENTS
  for (const date of listMonthlyWorkingDays(company, PAYDAY)) {
    const salaries = calculateTotalSalaries(company, owner, date) * countSalariesPaidFor(addMonths(monthOf(date), -1))
    const cents = -Math.round(salaries * (1 + EMPLOYER_PERCENT / 100))
    addOperation(money, account, { kind: 'wage', date, description: 'Sueldos y cargas sociales', cents })
  }
}

const movementsOf = (money: Money, account: BankAccount) => money.movements.filter((each) => each.account === account)

const addCharge = (money: Money, account: BankAccount, code: ChargeCode, date: string, cents: number) =>
  addOperation(money, account, { kind: 'charge', code, date, description: CHARGES[code].name, cents: -cents })

/** Charges the monthly fee for the account, with its VAT. */
export function chargeAccountFees(company: Company, money: Money, account: BankAccount) {
  for (const date of listMonthlyWorkingDays(company, 2)) {
    const fee = Math.round((MAINTENANCE_CENTS * priceLevel(daysBetween(date, company.seededOn))) / 10_000) * 10_000
    addCharge(money, account, 'mantenimiento', date, fee)
    addCharge(money, account, 'iva_comisiones', date, applyRate(fee, VAT_BP))
  }
}

/** Charges the taxes on a week's movements at the end of that week. */
export function chargeMovementTaxes(money: Money, account: BankAccount) {
  // Each week ends on a Friday. 1 January 1970 was a Thursday, so Fridays have the remainder 1.
  const daysToWeekEnd = ({ date }: BankMovement) =>
    (WEEK_DAYS + 1 - (daysBetween('1970-01-01', date) % WEEK_DAYS)) % WEEK_DAYS
  const weeks = Map.groupBy(movementsOf(money, account), (movement) => addDays(movement.date, daysToWeekEnd(movement)))
  for (const [friday, week] of weeks) {
    const moved = sumOf(week, ({ cents }) => Math.abs(cents ?? 0))
    const collected = sumOf(week, ({ cents, source }) => (source?.kind === 'payment' ? (cents ?? 0) : 0))
    addCharge(money, account, 'debitos_creditos', nearestWorkingDay(friday), applyRate(moved, 60))
    addCharge(money, account, 'sircreb', nearestWorkingDay(friday), applyRate(collected, 50))
  }
}

/**
 * Adds a transfer to or from the investment fund at the beginning of each month, in a round amount. The transfer keeps
 * the month's lowest balance just above the account's minimum.
 */
export function transferToFund(company: Company, money: Money, account: BankAccount) {
  const round = account.currency === 'USD' ? 10_000 : 5_000_000
  const first = firstHistoryDay(company)
  let balance = account.openingCents ?? 0
  for (const [month, moved] of Map.groupBy(movementsOf(money, account), ({ date }) => monthOf(date))) {
    let lowest = balance
    for (const { cents } of moved) {
      balance += cents ?? 0
      lowest = Math.min(lowest, balance)
    }
    const cents = Math.ceil((minimumBalanceCents(company, account.id) - lowest) / round) * round
    const [date = first] = [nearestWorkingDay(month === monthOf(first) ? first : `${month}-01`), moved[0]?.date].sort()
    const description = `${cents > 0 ? 'Rescate' : 'Suscripción'} de fondo común de inversión`
    addOperation(money, account, { kind: 'sweep', date, description, cents })
    balance += cents
  }
}
