import { matcherFor } from '#base/text.ts'
import type { BalanceStamp, BankAccount } from '#core/api/bankRecords.ts'
import { DAY_MS } from '#locale/calendar.ts'

const FRESH_DAYS = 7

/** The highest balance first, and those without one last. */
export const sortByBalance = (accounts: readonly BankAccount[]) =>
  accounts.toSorted((a, b) => Number(a.saldo == null) - Number(b.saldo == null) || (b.saldo ?? 0) - (a.saldo ?? 0))

const positiveBalance = ({ saldo }: BankAccount) => Math.max(0, saldo ?? 0)

/** In whole per cent of the money that the accounts in view hold in its currency. An overdraft takes nothing off. */
export function accountShare(account: BankAccount, visibleAccounts: readonly BankAccount[]) {
  const total = visibleAccounts.reduce(
    (sum, other) => sum + (other.moneda === account.moneda ? positiveBalance(other) : 0),
    0,
  )
  return total && Math.round((100 * positiveBalance(account)) / total)
}

/** The age of a balance, once it is older than a week. */
export function staleDays({ actualizadoEn, fechaSaldo }: BalanceStamp, now = Date.now()) {
  const reference = actualizadoEn || (fechaSaldo ? `${fechaSaldo}T12:00:00Z` : '')
  const days = Math.floor((now - Date.parse(reference)) / DAY_MS)
  return days > FRESH_DAYS ? days : undefined
}

export function searchAccounts(accounts: readonly BankAccount[], search: string) {
  const finds = matcherFor(search)
  return accounts.filter(({ banco, empresa, cuenta, numeroCuenta, cbu, alias, moneda }) =>
    finds(banco, empresa, cuenta, numeroCuenta, cbu, alias, moneda),
  )
}
