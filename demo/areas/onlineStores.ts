// No store is contacted. Each one has a few new orders. The format of its access data is checked, but the data is not
// stored.
import { asText } from '#base/values.ts'
import { type OnlineStore, type OrderSync, REQUIRED_CREDENTIALS } from '#workspaces/stock/stores/storesApi.ts'
import type { Company } from '../company/company.ts'
import { moveStock } from '../company/trade/actions/stock.ts'
import { stockOf } from '../company/trade/calculations.ts'
import { nextId } from '../company/trade/newRecords.ts'
import type { Warehouse } from '../company/trade/records.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { companyOfRequest, findWarehouseOrMain, parseWriteRequest } from './stock/requests.ts'
import { goodsOf } from './stock/views.ts'

const WAITING_ORDERS = 3

type Shop = Omit<OnlineStore, 'depositoNombre'> & { warehouse: Warehouse; waiting: number }

const shopsOf = statePerOwner(({ organization, trade }: Company): Shop[] => {
  const [warehouse] = trade.warehouses
  if (!organization.sample || !warehouse) return []
  const both = { warehouse, waiting: WAITING_ORDERS }
  return [
    { ...both, id: 'tienda-1', nombre: 'Tienda online', provider: 'tiendanube', pedidosImportados: 214, lastError: '' },
    {
      ...both,
      id: 'tienda-2',
      nombre: 'Portal mayorista',
      provider: 'woocommerce',
      pedidosImportados: 37,
      lastError: 'La tienda tardó demasiado en responder.',
    },
  ]
})

const onlineStoreRow = ({ warehouse, waiting: _, ...shop }: Shop): OnlineStore => ({
  ...shop,
  depositoNombre: warehouse.name,
})

/** Imports the new orders. Each takes one unit of a different product, as long as the warehouse has any. */
function importOrders(company: Company, shop: Shop): OrderSync {
  const { warehouse, waiting, pedidosImportados } = shop
  const moves = goodsOf(company.trade)
    .filter((product) => stockOf(company.trade, product, warehouse) >= 1)
    .slice(0, waiting)
    .map((product, index) => ({
      product,
      warehouse,
      kind: 'salida' as const,
      quantity: -1,
      reference: `Pedido #${pedidosImportados + index + 1}`,
      actor: shop.nombre,
    }))
  moveStock(company, moves)
  Object.assign(shop, { waiting: 0, pedidosImportados: pedidosImportados + waiting, lastError: '' })
  return { nuevos: waiting, descontadosStock: moves.length }
}

export default function addOnlineStoreRoutes(demo: Demo) {
  function requestedShop(c: DemoContext) {
    const company = companyOfRequest(demo, c, 'editar_datos')
    const shop = shopsOf(company, demo).find(({ id }) => id === c.req.param('id'))
    return { company, shop: shop ?? rejectRequest(404, 'No encontramos esa tienda.') }
  }

  demo.api.get('/commerce/stores', (c) =>
    c.json({ stores: shopsOf(companyOfRequest(demo, c), demo).map(onlineStoreRow) }),
  )

  demo.api.post('/commerce/stores', async (c) => {
    const { company, trade, body } = await parseWriteRequest(demo, c)
    const [provider, nombre] = [body.provider as OnlineStore['provider'], asText(body.nombre).trim()]
    if (!Object.hasOwn(REQUIRED_CREDENTIALS, provider)) rejectRequest(400, 'Elegí la plataforma de la tienda.')
    if (!nombre || REQUIRED_CREDENTIALS[provider].some((name) => !asText(body[name]).trim()))
      rejectRequest(400, 'Faltan datos de la tienda.')
    if (body.storeUrl && URL.parse(asText(body.storeUrl))?.protocol !== 'https:')
      rejectRequest(400, 'La dirección de la tienda tiene que empezar con https://.')
    const shops = shopsOf(company, demo)
    const warehouse = findWarehouseOrMain(trade, body.warehouseId)
    const shop = {
      id: nextId('tienda', shops),
      nombre,
      provider,
      warehouse,
      waiting: WAITING_ORDERS,
      pedidosImportados: 0,
      lastError: '',
    }
    shops.push(shop)
    return c.json({ store: onlineStoreRow(shop) })
  })

  demo.api.post('/commerce/stores/:id/sync-orders', (c) => {
    const { company, shop } = requestedShop(c)
    return c.json(importOrders(company, shop))
  })

  demo.api.post('/commerce/stores/:id/sync-stock', (c) => {
    const { company, shop } = requestedShop(c)
    shop.lastError = ''
    return c.json({ actualizados: goodsOf(company.trade).length })
  })
}
