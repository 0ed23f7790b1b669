/*
 * Calculates what a user sees of the household in one month and one currency. Stored movements
 * keep their whole amount, so they are first turned into the part that counts in that month, and
 * the totals, categories and installment plans all come from that result. The forecast repeats the
 * same step for later months. Nothing is stored, so each request reflects the current records.
 */
import { hasPermission } from '#core/access.ts'
import type { BudgetForm } from '#core/api/personalFinance.ts'
import type { PersonalAccount, PersonalFinanceWorkspaceData } from '#core/api/personalFinanceRecords.ts'
import { addMonths, isValidDay, monthOf, monthRange } from '#locale/calendar.ts'
import { formatPeriod } from '#locale/formatDates.ts'
import type { User } from '../../accounts.ts'
import { sumOf } from '../../company/sums.ts'
import type { Demo } from '../../demo.ts'
import type { Filters } from '../../routes/pageOf.ts'
import { requireMonth } from '../../routes/requestValues.ts'
import { parseCurrency } from './parseForms.ts'
import { householdOf, type Movement } from './seed.ts'

const CHARGES_A_YEAR = { mensual: 12, anual: 1, semanal: 52 }

/**
 * Puts months on one scale, so that a subtraction works across years. It reads only the year and
 * month, and so accepts both a month and a full day.
 */
const countMonthsSinceYearZero = (day: string) => Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7))

/**
 * Returns the movements with the amounts that count in a month, newest first. Includes installments of earlier
 * purchases.
 */
function movementsOfMonth(movements: Movement[], month: string) {
  const lastDay = monthRange(month).hasta
  const monthMovements = movements.flatMap(({ amountCents, ...movement }) => {
    // A purchase of January is at installment 2 in February.
    const installmentNumber = countMonthsSinceYearZero(month) - countMonthsSinceYearZero(movement.date) + 1
    const left = movement.installmentsTotal - installmentNumber
    // Leave out purchases that have not started or are already paid. A movement with one
    // installment thus counts only in its own month.
    if (installmentNumber < 1 || left < 0) return []
    // Rounding down leaves some cents over, and the first installment takes them, so that the sum
    // is exact: 10,000 in 3 gives 3334, 3333 and 3333.
    const even = Math.floor(amountCents / movement.installmentsTotal)
    // Keeps the day of the purchase. The 31st becomes 2026-02-31, which does not exist, so the
    // last day of February is used below.
    const day = month + movement.date.slice(7)
    return {
      ...movement,
      installmentNumber,
      date: isValidDay(day) ? day : lastDay,
      monthImpactCents: installmentNumber === 1 ? amountCents - even * left : even,
      remainingCents: even * left,
    }
  })
  // The sort is stable, so reversing first puts the latest entry on top among those of the same
  // day.
  return monthMovements.reverse().sort((a, b) => b.date.localeCompare(a.date))
}

type MonthMovement = ReturnType<typeof movementsOfMonth>[number]

const sumMonthAmounts = (movements: MonthMovement[]) => sumOf(movements, ({ monthImpactCents }) => monthImpactCents)
const movementsInInstallments = (movements: MonthMovement[]) =>
  movements.filter(({ installmentsTotal }) => installmentsTotal > 1)

/**
 * Matches by category name alone, so both lists must already be in the same currency. A category
 * with a limit gets a row even if nothing was spent.
 */
function spendingByCategory(expenses: MonthMovement[], limits: BudgetForm[]) {
  const names = new Set([...expenses, ...limits].map(({ category }) => category))
  const rows = [...names].map((category) => {
    const own = expenses.filter((expense) => expense.category === category)
    const spentCents = sumMonthAmounts(own)
    const limitCents = limits.find((limit) => limit.category === category)?.limitCents ?? null
    // If the limit is exceeded, round up, so that 100.1 % does not become 100 %.
    const rounded = limitCents && spentCents > limitCents ? Math.ceil : Math.floor
    // Without a limit this stays null. Spending 134,500 of 120,000 is 112.08 % and shows as 113,
    // while 342,400 of 390,000 is 87.79 % and shows as 87.
    const pctUsed = limitCents && rounded((spentCents * 100) / limitCents)
    return { category, movements: own.length, spentCents, limitCents, pctUsed }
  })
  return rows.sort((a, b) => b.spentCents - a.spentCents)
}

function netWorthByCurrency(accounts: PersonalAccount[]) {
  return [...Map.groupBy(accounts, ({ currency }) => currency)].map(([currency, own]) => {
    // A debt counts as negative whichever sign the user typed. Other accounts keep theirs, so an
    // overdrawn bank account adds to the debts as well.
    const signed = own.map(({ kind, balanceCents }) => (kind === 'deuda' ? -Math.abs(balanceCents) : balanceCents))
    const assetsCents = sumOf(signed, (cents) => Math.max(cents, 0))
    const debtsCents = sumOf(signed, (cents) => Math.max(-cents, 0))
    return { currency, netCents: assetsCents - debtsCents, assetsCents, debtsCents }
  })
}

export function householdMonth(demo: Demo, user: User, filters: Filters = {}): PersonalFinanceWorkspaceData {
  const hoy = demo.today()
  // An empty filter also falls back to the current month, which `??` would not do.
  const mes = filters.mes || monthOf(hoy)
  requireMonth(mes)
  const moneda = parseCurrency(filters.moneda || 'ARS')
  const { movements, limits, subscriptions, accounts } = householdOf(user, demo)
  const inCurrency = ({ currency }: { currency: string }) => currency === moneda
  // Collected before filtering by currency, so that the user can switch to any currency that has
  // records.
  const used = [...movements, ...limits, ...subscriptions, ...accounts].map(({ currency }) => currency)

  const currencyMovements = movements.filter(inCurrency)
  const monthMovements = movementsOfMonth(currencyMovements, mes)
  const expenses = monthMovements.filter(({ kind }) => kind === 'expense')
  const [incomeCents, expenseCents] = [
    sumMonthAmounts(monthMovements) - sumMonthAmounts(expenses),
    sumMonthAmounts(expenses),
  ]
  const balanceCents = incomeCents - expenseCents
  const fixed = subscriptions.filter(inCurrency)
  // Rent paid by transfer counts here because its title matches a subscription, even one that is
  // inactive. A subscription paid by credit card meets both conditions but is counted once.
  const isCardOrFixed = ({ paymentMethod, title }: MonthMovement) =>
    paymentMethod === 'credito' || fixed.some((subscription) => subscription.title === title)
  // Adds up a whole year and divides by 12 only at the end, so rounding happens once. A weekly
  // charge of 1000 cents is 52,000 a year, or 4333 a month.
  const fixedInAYear = sumOf(fixed, (subscription) =>
    subscription.active ? subscription.amountCents * CHARGES_A_YEAR[subscription.frequency] : 0,
  )

  return {
    mes,
    moneda,
    hoy,
    subscriptions,
    accounts,
    canEdit: hasPermission(user.access, 'editar_datos'),
    monedas: [...new Set(['ARS', ...used, moneda])].sort(),
    kpis: {
      incomeCents,
      expenseCents,
      balanceCents,
      savingsRatePct: incomeCents ? Math.round((balanceCents * 100) / incomeCents) : null,
      cardMonthCents: sumMonthAmounts(expenses.filter(isCardOrFixed)),
      subscriptionsMonthlyCents: Math.round(fixedInAYear / 12),
    },
    movements: monthMovements.map(({ remainingCents: _, ...movement }) => movement),
    categories: spendingByCategory(expenses, limits.filter(inCurrency)),
    installmentForecast: Array.from({ length: 6 }, (_, index) => {
      // Starts after the month shown, whose installments are already in its own totals.
      const month = addMonths(mes, index + 1)
      return {
        mes: formatPeriod(month),
        totalCents: sumMonthAmounts(movementsInInstallments(movementsOfMonth(currencyMovements, month))),
      }
    }),
    installmentPlans: movementsInInstallments(monthMovements).map((movement) => {
      // The remaining amount excludes this month's installment. At number 2 of 3 in February, one
      // is left and the last month is March.
      const { id, title, category, cardName, installmentsTotal, installmentNumber, remainingCents, currency } = movement
      return {
        id,
        title,
        category,
        cardName,
        installmentsTotal,
        remainingCents,
        currency,
        currentInstallment: installmentNumber,
        installmentCents: movement.monthImpactCents,
        lastInstallmentMonth: addMonths(mes, installmentsTotal - installmentNumber),
      }
    }),
    netWorthByCurrency: netWorthByCurrency(accounts),
  }
}
