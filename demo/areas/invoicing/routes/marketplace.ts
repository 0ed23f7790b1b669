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
import { requireSystemAdminSession } from '../../accounts/users.ts'
import { type InvoicingContext, invoicingContext } from '../invoicingContext.ts'
import { requireConfirmation } from '../mailInput.ts'
import { saveOauthClient } from '../oauthClient.ts'
import { marketplaceAppOf, shopAccountsOf, updateMarketplaceConnection } from '../shops/accounts.ts'
import { activeInvoiceOf, createAllowedDrafts, orderView, prepareOrderDraft } from '../shops/orders.ts'

const ORDERS_A_PAGE = 12

export default function addMarketplaceRoutes(demo: Demo) {
  const requireApp = (c: DemoContext) => requireSystemAdminSession(c) && marketplaceAppOf(demo, demo)
  const visible = ({ company, scope }: InvoicingContext) =>
    shopAccountsOf(company, demo).filter(({ connected, policy }) => connected && scope.matches(policy.issuer ?? {}))

  function findAccount(c: DemoContext, ...permissions: Permission[]) {
    const context = invoicingContext(demo, c, ...permissions)
    const account = visible(context).find(({ id }) => id === c.req.param('id'))
    return { context, account: account ?? rejectRequest(404, 'No encontramos esa cuenta de Mercado Libre.') }
  }

  demo.api.get('/commerce/mercadolibre', (c) =>
    c.json<MarketplaceStatus>({
      available: marketplaceAppOf(demo, demo).hasSecret,
      accounts: visible(invoicingContext(demo, c)).map(({ id, name }) => ({ id, name })),
    }),
  )

  demo.api.get('/commerce/mercadolibre/app', (c) =>
    c.json<MarketplaceApp>({
      ...requireApp(c),
      callback: new URL('/api/commerce/mercadolibre/callback', c.req.url).href,
    }),
  )

  demo.api.put('/commerce/mercadolibre/app', async (c) => c.json(saveOauthClient(requireApp(c), await parseBody(c))))

  demo.api.delete('/commerce/accounts/:id', (c) => {
    const { context, account } = findAccount(c, 'conexiones')
    Object.assign(account, { connected: false, policy: { ...account.policy, prepare: false, autoEmit: false } })
    updateMarketplaceConnection(context.company, demo)
    return c.json({ ok: true })
  })

  demo.api.get('/commerce/accounts/:id/policy', (c) => {
    const { issuer, ...policy } = findAccount(c).account.policy
    return c.json<MarketplacePolicy>({ ...policy, issuerId: issuer?.id ?? null })
  })

  demo.api.put('/commerce/accounts/:id/policy', async (c) => {
    const { context, account } = findAccount(c, 'conexiones', 'editar_datos')
    const sent = await parseBody(c)
    const prepare = sent.prepare === true
    const autoEmit = prepare && sent.autoEmit === true
    if (autoEmit) requirePermission(requirePermission(context.session, 'emitir_facturas'), 'automatizar')
    if (prepare) requireConfirmation(sent)
    if (prepare && !sent.issuerId) rejectRequest(400, 'Elegí el emisor de tus pedidos.')
    account.policy = { issuer: sent.issuerId ? context.issuer(sent.issuerId) : undefined, prepare, autoEmit }
    createAllowedDrafts(context, account)
    return c.json({ ok: true })
  })

  demo.api.get('/commerce/accounts/:id/orders', (c) => {
    const { account } = findAccount(c)
    const { rows, total, pages } = pageOf(account.orders, c.req.query(), { size: ORDERS_A_PAGE })
    return c.json<MarketplaceOrderPage>({ items: rows.map((order) => orderView(account, order)), total, pages })
  })

  demo.api.put('/commerce/accounts/:id/products', async (c) => {
    const { context, account } = findAccount(c, 'editar_datos')
    const { key, productId } = await parseBody(c)
    const { currency } =
      account.orders.find(({ lines }) => lines.some((line) => line.key === key)) ??
      rejectRequest(404, 'No encontramos esa publicación.')
    const product =
      context.trade.products.find(
        (product) => product.id === productId && product.active && product.currency === currency,
      ) ?? rejectRequest(400, 'Elegí un producto activo, en la moneda del pedido.')
    account.links.set(asText(key), product)
    createAllowedDrafts(context, account)
    return c.json({ ok: true })
  })

  demo.api.post('/commerce/accounts/:id/orders/:order/prepare', async (c) => {
    const { context, account } = findAccount(c, 'editar_datos')
    const { confirmed } = await parseBody(c)
    const order = findById(account.orders, c.req.param('order'), 'ese pedido')
    // If the request is repeated, return the same draft. Only a confirmed request replaces what the user has edited.
    const { id } = (confirmed !== true && activeInvoiceOf(order)) || prepareOrderDraft(context, account, order)
    return c.json({ id })
  })
}
