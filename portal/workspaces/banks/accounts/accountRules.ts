import { createSearchMatcher } from '#base/text.ts'
import type { BalanceStamp, BankAccount } from '#core/api/bankRecords.ts'
import { DAY_MS } from '#locale/calendar.ts'

const MAX_FRESH_DAYS = 7

/** Sorts accounts by balance, highest first. Accounts without a balance come last. */
export const sortByBalance = (accounts: readonly BankAccount[]) =>
  accounts.toSorted((a, b) => Number(a.saldo == null) - Number(b.saldo == null) || (b.saldo ?? 0) - (a.saldo ?? 0))

const positiveBalanceOrZero = ({ saldo }: BankAccount) => Math.max(0, saldo ?? 0)

/**
 * Returns the account's balance as a whole percentage of all visible balances in the same currency. Overdrafts count as
 * 0.
 */
export function accountShare(account: BankAccount, visibleAccounts: readonly BankAccount[]) {
  const total = visibleAccounts.reduce(
    (sum, other) => sum + (other.moneda === account.moneda ? positiveBalanceOrZero(other) : 0),
    0,
  )
  return total && Math.round((100 * positiveBalanceOrZero(account)) / total)
}

/** Returns the age of a balance in days if it is older than a week. */
export function staleDays({ actualizadoEn, fechaSaldo }: BalanceStamp, now = Date.now()) {
  const reference = actualizadoEn || (fechaSaldo ? `${fechaSaldo}T12:00:00Z` : '')
  const days = Math.floor((now - Date.parse(reference)) / DAY_MS)
  return days > MAX_FRESH_DAYS ? days : undefined
}

export function searchAccounts(accounts: readonly BankAccount[], search: string) {
  const matchesSearch = createSearchMatcher(search)
  return accounts.filter(({ banco, empresa, cuenta, numeroCuenta, cbu, alias, moneda }) =>
    matchesSearch(banco, empresa, cuenta, numeroCuenta, cbu, alias, moneda),
  )
}
