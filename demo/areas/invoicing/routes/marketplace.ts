import { asText } from '#base/values.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import type {
  MarketplaceApp,
  MarketplaceOrderPage,
  MarketplacePolicy,
  MarketplaceStatus,
} from '#workspaces/invoicing/online/records.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { pageOf } from '../../../routes/pageOf.ts'
import { findById, parseBody } from '../../../routes/requestValues.ts'
import { requirePermission } from '../../../routes/requirePermission.ts'
import { systemSession } from '../../accounts/users.ts'
import { saveApplication } from '../application.ts'
import { checkConfirmed } from '../mailInput.ts'
import { type Office, officeOf } from '../office.ts'
import { marketplaceAppOf, shopAccountsOf } from '../shops/accounts.ts'
import { applyPolicy, invoiceOf, orderView, prepareOrder } from '../shops/orders.ts'

const ORDERS_A_PAGE = 12

export default function marketplace(demo: Demo) {
  const application = (c: DemoContext) => systemSession(c) && marketplaceAppOf(demo, demo)
  const visible = ({ company, scope }: Office) =>
    shopAccountsOf(company, demo).filter(({ connected, policy }) => connected && scope.matches(policy.issuer ?? {}))

  function accountOf(c: DemoContext, ...rights: Permission[]) {
    const office = officeOf(demo, c, ...rights)
    const account = visible(office).find(({ id }) => id === c.req.param('id'))
    return { office, account: account ?? rejectRequest(404, 'No encontramos esa cuenta de Mercado Libre.') }
  }

  demo.api.get('/commerce/mercadolibre', (c) =>
    c.json<MarketplaceStatus>({
      available: marketplaceAppOf(demo, demo).hasSecret,
      accounts: visible(officeOf(demo, c)).map(({ id, name }) => ({ id, name })),
    }),
  )

  demo.api.get('/commerce/mercadolibre/app', (c) =>
    c.json<MarketplaceApp>({
      ...application(c),
      callback: new URL('/api/commerce/mercadolibre/callback', c.req.url).href,
    }),
  )

  demo.api.put('/commerce/mercadolibre/app', async (c) => c.json(saveApplication(application(c), await parseBody(c))))

  demo.api.delete('/commerce/accounts/:id', (c) => {
    const { account } = accountOf(c, 'conexiones')
    Object.assign(account, { connected: false, policy: { ...account.policy, prepare: false, autoEmit: false } })
    return c.json({ ok: true })
  })

  demo.api.get('/commerce/accounts/:id/policy', (c) => {
    const { issuer, ...policy } = accountOf(c).account.policy
    return c.json<MarketplacePolicy>({ ...policy, issuerId: issuer?.id ?? null })
  })

  demo.api.put('/commerce/accounts/:id/policy', async (c) => {
    const { office, account } = accountOf(c, 'conexiones', 'editar_datos')
    const sent = await parseBody(c)
    const prepare = sent.prepare === true
    const autoEmit = prepare && sent.autoEmit === true
    if (autoEmit) requirePermission(requirePermission(office.session, 'emitir_facturas'), 'automatizar')
    if (prepare) checkConfirmed(sent)
    if (prepare && !sent.issuerId) rejectRequest(400, 'Elegí el emisor de tus pedidos.')
    account.policy = { issuer: sent.issuerId ? office.issuer(sent.issuerId) : undefined, prepare, autoEmit }
    applyPolicy(office, account)
    return c.json({ ok: true })
  })

  demo.api.get('/commerce/accounts/:id/orders', (c) => {
    const { account } = accountOf(c)
    const { rows, total, pages } = pageOf(account.orders, c.req.query(), { size: ORDERS_A_PAGE })
    return c.json<MarketplaceOrderPage>({ items: rows.map((order) => orderView(account, order)), total, pages })
  })

  demo.api.put('/commerce/accounts/:id/products', async (c) => {
    const { office, account } = accountOf(c, 'editar_datos')
    const { key, productId } = await parseBody(c)
    const { currency } =
      account.orders.find(({ lines }) => lines.some((line) => line.key === key)) ??
      rejectRequest(404, 'No encontramos esa publicación.')
    const product =
      office.trade.products.find((one) => one.id === productId && one.active && one.currency === currency) ??
      rejectRequest(400, 'Elegí un producto activo, en la moneda del pedido.')
    account.links.set(asText(key), product)
    applyPolicy(office, account)
    return c.json({ ok: true })
  })

  demo.api.post('/commerce/accounts/:id/orders/:order/prepare', async (c) => {
    const { office, account } = accountOf(c, 'editar_datos')
    const { confirmed } = await parseBody(c)
    const order = findById(account.orders, c.req.param('order'), 'ese pedido')
    // If the request is repeated, return the same draft. Only a confirmed request replaces what the user has edited.
    const { id } = (confirmed !== true && invoiceOf(order)) || prepareOrder(office, account, order)
    return c.json({ id })
  })
}
