import type { BankMovement as StatementLine } from '#core/api/bankRecords.ts'
import type { Session } from '../../accounts.ts'
import { type Company, companyOf } from '../../company/company.ts'
import type { BankAccount, BankMovement } from '../../company/money/records.ts'
import type { Demo } from '../../demo.ts'
import { type Filters, pageOf } from '../../routes/pageOf.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import { type Scope, scopeOf } from '../../routes/scopeOf.ts'

/** Returns a scope without the platform filter, so that the list of accounts includes all banks. */
export const createBankScope = (demo: Demo, session: Session, filters: Filters) =>
  scopeOf(demo, requirePermission(session, 'ver_conciliacion'), { ...filters, plataforma: undefined })

/** Returns the fields that describe an account in the list of accounts and in the list of movements. */
export const bankAccountFields = ({ organization }: Company, account: BankAccount) => ({
  banco: account.bank,
  cuenta: account.name,
  moneda: account.currency,
  empresa: organization.companies.find(({ id }) => id === account.company)?.nombre,
})

/** Returns the balance after each movement. A movement without an amount has no balance either. */
function balanceAfterEachMovement({ money }: Company) {
  const running = new Map<BankAccount, number>()
  const after = new Map<BankMovement, number>()
  for (const movement of money.movements) {
    const { account, cents } = movement
    if (cents === null || account.openingCents === null) continue
    const balance = (running.get(account) ?? account.openingCents) + cents
    running.set(account, balance)
    after.set(movement, balance)
  }
  return after
}

/** Returns the accounts and movements that match a request. */
export function findAccountsAndMovements(scope: Scope) {
  const company = companyOf(scope.session.organization, scope.demo)
  const { banco, cuenta, moneda } = scope.filters
  const accounts = company.money.accounts.filter(scope.matches)
  const chosen = accounts.filter(
    ({ platform, id, currency }) =>
      (!banco || platform === banco) && (!cuenta || id === cuenta) && (!moneda || currency === moneda),
  )
  const ofPeriod = company.money.movements.filter(scope.matchesInPeriod)
  const movements = ofPeriod.filter(({ account }) => chosen.includes(account))
  const listed = pageOf(movements.toReversed(), scope.filters, {
    search: ({ description, reference }) => [description, reference],
  })
  const balances = balanceAfterEachMovement(company)
  const toStatementLine = (movement: BankMovement): StatementLine => ({
    ...bankAccountFields(company, movement.account),
    fecha: movement.date,
    descripcion: movement.description,
    referencia: movement.reference,
    importe: movement.cents,
    saldo: balances.get(movement) ?? null,
  })
  return {
    company,
    accounts,
    chosen,
    ofPeriod,
    movements,
    listed,
    lineOf: toStatementLine,
    period: scope.periodToShow(ofPeriod),
  }
}
