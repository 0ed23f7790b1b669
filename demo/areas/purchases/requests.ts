import { asNumber, asRecord, parseJson } from '#base/values.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import { type Demo, type DemoContext, refuse } from '../../demo.ts'
import { need } from '../../routes/need.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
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
    supplierNamed: (id: unknown) =>
      suppliers.find((one) => one.id === id) ?? refuse(404, 'No encontramos ese proveedor.'),
    orderNamed: (id: unknown) =>
      trade.orders.find((one) => one.id === id) ?? refuse(404, 'No encontramos esa orden de compra.'),
  }
}

export async function writing(demo: Demo, c: DemoContext, permission: Permission = 'editar_datos') {
  need(c.var.session, permission)
  const body = asRecord(parseJson(await c.req.text()))
  return { ...reading(demo, c), body }
}

export type Reading = ReturnType<typeof reading>
export type Writing = Awaited<ReturnType<typeof writing>>

/** What is no number stays none, for the verb to refuse. */
export const figure = (sent: unknown) => asNumber(sent) ?? Number.NaN

export const positiveCents = (sent: unknown) =>
  figure(sent) > 0 ? figure(sent) : refuse(400, 'El importe tiene que ser mayor que cero.')

export const oneOf = <Words extends object>(words: Words, sent: unknown, refusal: string) =>
  typeof sent === 'string' && Object.hasOwn(words, sent) ? (sent as keyof Words) : refuse(400, refusal)
