import { companyOf } from '../../company/company.ts'
import type { Trade } from '../../company/trade/trade.ts'
import type { Scope } from '../../routes/scopeOf.ts'

/** Tells whose papers a scope includes. A supplier's are no single store's, whichever way they were paid. */
export const ownsPurchase =
  (scope: Scope) =>
  ({ company }: { company: string }) =>
    scope.matches({ kind: 'order', company })

/** The trade with only those orders and payments of suppliers that the scope includes. */
export function purchasesOf(scope: Scope): Trade {
  const { trade } = companyOf(scope.session.organisation, scope.demo)
  const isOwned = ownsPurchase(scope)
  return {
    ...trade,
    orders: trade.orders.filter(isOwned),
    supplierPayments: trade.supplierPayments.filter(isOwned),
  }
}
