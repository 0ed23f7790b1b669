/*
 * Reports the balance, the movements of the current month and the state of the connection for each
 * account in the scope, followed by totals per currency. A balance can be unknown, so the totals
 * add the known ones and tell when some are left out.
 */
import type { AccountsPayload } from '#core/api/treasuryRecords.ts'
import { daysBetween, monthOf } from '#locale/calendar.ts'
import { companyOf } from '../../company/company.ts'
import { balanceOf, GRACE_DAYS } from '../../company/money/calculations.ts'
import type { BankAccount } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { platformsOf } from '../platforms.ts'

function describeConnection({ session, demo, today }: Scope, { platform, reportedUntil }: BankAccount) {
  const isConnected = platformsOf(session.organization, demo).some(
    (known) => known.platform === platform && known.conectada,
  )
  // The order of the checks matters: a missing connection outranks missing data, and daysBetween
  // needs a date that is not null.
  if (!isConnected) return { estado: 'falla', estado_texto: 'El banco no está conectado.' }
  if (!reportedUntil) return { estado: 'inactiva', estado_texto: 'El banco todavía no mandó datos.' }
  const silence = daysBetween(reportedUntil, today)
  return silence > GRACE_DAYS
    ? { estado: 'atrasada', estado_texto: `El banco no manda datos desde hace ${silence} días.` }
    : { estado: 'al_dia', estado_texto: 'Se actualiza sola.' }
}

export function accountBalances(scope: Scope): AccountsPayload {
  const company = companyOf(scope.session.organization, scope.demo)
  const accounts = company.money.accounts.filter(scope.matches)
  // The keys are the account objects themselves, so a movement is found only if it refers to the
  // same object as the list of accounts.
  const movementsOf = Map.groupBy(company.money.movements, ({ account }) => account)
  return {
    cuentas: accounts.map((account) => {
      // Keeps the order of the company's movements. The last one supplies ultimo_movimiento, which
      // therefore depends on that list being in order of date.
      const movements = movementsOf.get(account) ?? []
      const ofMonth = movements.filter(({ date }) => monthOf(date) === monthOf(scope.today))
      // The sign selects the direction: movements of 500 and -200 cents give 500 for moved(1) and
      // 200 for moved(-1). An unknown amount counts as 0.
      const moved = (sign: number) => centsToUnits(sumOf(ofMonth, ({ cents }) => Math.max(0, sign * (cents ?? 0))))
      return {
        plataforma: account.platform,
        banco: account.bank,
        cuenta: account.name,
        moneda: account.currency,
        saldo: centsToUnits(balanceOf(company, account)),
        saldo_fecha: account.reportedUntil,
        ingresos_mes: moved(1),
        egresos_mes: moved(-1),
        ultimo_movimiento: movements.at(-1)?.date ?? null,
        ...describeConnection(scope, account),
      }
    }),
    total_por_moneda: [...Map.groupBy(accounts, ({ currency }) => currency)].map(([moneda, own]) => {
      // An unknown balance becomes an empty list and disappears. With three accounts and one
      // unknown balance, cuentas is 2 and incompleto is true.
      const balances = own.flatMap((account) => balanceOf(company, account) ?? [])
      return {
        moneda,
        saldo: centsToUnits(sumOf(balances, Number)),
        cuentas: balances.length,
        incompleto: balances.length < own.length,
      }
    }),
  }
}
