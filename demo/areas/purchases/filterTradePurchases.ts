import { companyOf } from '../../company/company.ts'
import type { Trade } from '../../company/trade/trade.ts'
import type { Scope } from '../../routes/scopeOf.ts'

/** Returns a function that says whether a supplier's record is in the scope. Such records belong to no single store. */
export const createPurchaseFilter =
  (scope: Scope) =>
  ({ company }: { company: string }) =>
    scope.matches({ kind: 'order', company })

/** Returns the trade with only the orders and supplier payments that are in the scope. */
export function filterTradePurchases(scope: Scope): Trade {
  const { trade } = companyOf(scope.session.organization, scope.demo)
  const isInScope = createPurchaseFilter(scope)
  return {
    ...trade,
    orders: trade.orders.filter(isInScope),
    supplierPayments: trade.supplierPayments.filter(isInScope),
  }
}
