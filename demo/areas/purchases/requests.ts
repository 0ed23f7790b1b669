import type { Permission } from '#core/api/sessionRecords.ts'
import type { Demo, DemoContext } from '../../demo.ts'
import { findById, parseBody } from '../../routes/requestValues.ts'
import { requireAllStores, requirePermission } from '../../routes/requirePermission.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { companyFor } from '../stock/requests.ts'
import { createPurchaseFilter, purchasesOf } from './purchasesOf.ts'

/** Returns what a request to purchases needs. `trade` has only the records of the chosen legal companies. */
export function createReadContext(demo: Demo, c: DemoContext) {
  const { session } = c.var
  const company = companyFor(demo, c)
  requireAllStores(session, 'Las compras')
  const scope = scopeOf(demo, session)
  const isOwned = createPurchaseFilter(scope)
  const trade = purchasesOf(scope)
  return {
    company,
    trade,
    onlyOwned: <Item extends { company: string }>(records: Item[]) => records.filter(isOwned),
    user: session.user,
    /** The legal company for a new record. */
    buyer: session.organization.companies.find(({ id }) => isOwned({ company: id }))?.id,
    findSupplier: (id: unknown) => findById(trade.suppliers, id, 'ese proveedor'),
    findOrder: (id: unknown) => findById(trade.orders, id, 'esa orden de compra'),
  }
}

export async function parseWriteRequest(demo: Demo, c: DemoContext, permission: Permission = 'editar_datos') {
  requirePermission(c.var.session, permission)
  const body = await parseBody(c)
  return { ...createReadContext(demo, c), body }
}

export type ReadContext = ReturnType<typeof createReadContext>
export type WriteContext = Awaited<ReturnType<typeof parseWriteRequest>>
