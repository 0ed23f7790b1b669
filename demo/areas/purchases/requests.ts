import type { Permission } from '#core/api/sessionRecords.ts'
import type { Demo, DemoContext } from '../../demo.ts'
import { findById, parseBody } from '../../routes/requestValues.ts'
import { requireAllStores, requirePermission } from '../../routes/requirePermission.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { companyOfRequest } from '../stock/requests.ts'
import { createPurchaseFilter, filterTradePurchases } from './filterTradePurchases.ts'

/**
 * Returns the records and functions that the routes of purchases share. In `trade`, only the orders and the supplier
 * payments are limited to the chosen legal companies.
 */
export function createPurchasesContext(demo: Demo, c: DemoContext) {
  const { session } = c.var
  const company = companyOfRequest(demo, c)
  requireAllStores(session, 'Las compras')
  const scope = scopeOf(demo, session)
  const isInScope = createPurchaseFilter(scope)
  const trade = filterTradePurchases(scope)
  return {
    company,
    trade,
    onlyOwned: <Item extends { company: string }>(records: Item[]) => records.filter(isInScope),
    user: session.user,
    /** The legal company for a new record. */
    buyer: session.organization.companies.find(({ id }) => isInScope({ company: id }))?.id,
    findSupplier: (id: unknown) => findById(trade.suppliers, id, 'ese proveedor'),
    findOrder: (id: unknown) => findById(trade.orders, id, 'esa orden de compra'),
  }
}

export async function parseWriteRequest(demo: Demo, c: DemoContext, permission: Permission = 'editar_datos') {
  requirePermission(c.var.session, permission)
  const body = await parseBody(c)
  return { ...createPurchasesContext(demo, c), body }
}

export type PurchasesContext = ReturnType<typeof createPurchasesContext>
export type WriteContext = Awaited<ReturnType<typeof parseWriteRequest>>
