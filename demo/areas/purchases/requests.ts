import type { Permission } from '#core/api/sessionRecords.ts'
import type { Demo, DemoContext } from '../../demo.ts'
import { need } from '../../routes/need.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { sentBody, withId } from '../../routes/sentValues.ts'
import { companyFor } from '../stock/requests.ts'

/** `trade` holds only the orders and payments of the legal companies that the user is looking at. */
export function reading(demo: Demo, c: DemoContext) {
  const { session } = c.var
  const company = companyFor(demo, c)
  const scope = scopeOf(demo, session)
  const owned = <Paper extends { company: string }>(papers: Paper[]) =>
    papers.filter((paper) => scope.owns({ company: paper.company }))
  const { orders, supplierPayments, suppliers } = company.trade
  const trade = { ...company.trade, orders: owned(orders), supplierPayments: owned(supplierPayments) }
  return {
    company,
    trade,
    owned,
    user: session.user,
    /** The legal company of a new paper. */
    buyer: session.organisation.companies.find(({ id }) => scope.owns({ company: id }))?.id,
    supplierNamed: (id: unknown) => withId(suppliers, id, 'ese proveedor'),
    orderNamed: (id: unknown) => withId(trade.orders, id, 'esa orden de compra'),
  }
}

export async function writing(demo: Demo, c: DemoContext, permission: Permission = 'editar_datos') {
  need(c.var.session, permission)
  const body = await sentBody(c)
  return { ...reading(demo, c), body }
}

export type Reading = ReturnType<typeof reading>
export type Writing = Awaited<ReturnType<typeof writing>>
