import { assertUnchangedSinceTyping, type Snapshot } from '#core/api/concurrentChanges.ts'
import { anyResponse, listIn, recordIn, responseWith } from '#core/api/responseChecks.ts'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { createOperationalApi, path, withQuery } from '../operationalApi.ts'
import type {
  NewMovement,
  NewProduct,
  NewTransfer,
  NewWarehouse,
  PriceUpdate,
  ProductFilter,
  StockMovement,
  StockProduct,
  StockSummary,
  Warehouse,
} from './records.ts'

const { get, post, put } = createOperationalApi(path`/inventory`)

/** Updates a record that has an `id`, and creates any other. */
function save<Saved>(list: string, field: string, record: { id?: string }) {
  const saved = recordIn<Saved>(field)
  return record.id ? put(path`/${list}/${record.id}`, record, saved) : post(path`/${list}`, record, saved)
}

type PricedProduct = Partial<Pick<StockProduct, 'id' | 'sku' | 'precioCentavos' | 'costoCentavos'>>

/**
 * Returns the prices and costs of all products, to detect whether a colleague changed them before a price update. Leaves
 * out missing amounts, which the update does not change.
 */
export function pricesOf(products: PricedProduct[]) {
  const prices: Record<string, number> = {}
  for (const { id, sku, precioCentavos, costoCentavos } of products) {
    const key = (sku || id)?.toLowerCase()
    if (typeof precioCentavos === 'number') prices[`${key} price`] = precioCentavos
    if (typeof costoCentavos === 'number') prices[`${key} cost`] = costoCentavos
  }
  return prices
}

/** The prices and costs that the user has saved in this browser tab since the last price update. */
let ownPrices: Record<string, number> = {}
// Another client of an accounting firm may have products with the same SKUs.
sessionEndStore.subscribe(() => {
  ownPrices = {}
})

export function rememberOwnPrices(products: PricedProduct[]) {
  ownPrices = { ...ownPrices, ...pricesOf(products) }
}

export const inventoryApi = {
  resumen: (signal?: AbortSignal) =>
    get(path`/resumen`, responseWith<StockSummary>({ productosActivos: 'number', valorizacion: 'rows' }), { signal }),

  depositos: (onlyActive = false, signal?: AbortSignal) =>
    get(withQuery(path`/depositos`, { activos: onlyActive ? 1 : null }), listIn<Warehouse>('depositos'), { signal }),

  guardarDeposito: (warehouse: NewWarehouse & { id?: string }) => save<Warehouse>('depositos', 'deposito', warehouse),

  productos({ q, categoria, tipo, soloBajoMinimo }: ProductFilter = {}, signal?: AbortSignal) {
    const query = { q, categoria, tipo, bajo_minimo: soloBajoMinimo ? 1 : null }
    return get(withQuery(path`/productos`, query), listIn<StockProduct>('productos'), { signal })
  },

  async guardarProducto(product: NewProduct & { id?: string }) {
    const saved = await save<StockProduct>('productos', 'producto', product)
    rememberOwnPrices([product])
    return saved
  },

  async actualizarPreciosMasivo(update: PriceUpdate, snapshot: Snapshot<ReturnType<typeof pricesOf>>) {
    const prices = pricesOf(await inventoryApi.productos())
    // The user knows their own changes, unless a colleague has changed the same amounts since.
    const knownPrices = Object.entries(ownPrices).filter(([key, amount]) => prices[key] === amount)
    snapshot.data = { ...snapshot.data, ...Object.fromEntries(knownPrices) }
    ownPrices = {}
    // If a colleague has already updated the prices, both percentages would be applied.
    assertUnchangedSinceTyping(prices, snapshot)
    const response = responseWith<{ actualizados: number }>({ actualizados: 'number' })
    const updated = await post(path`/productos/precios-masivos`, update, response)
    // The new prices are the user's own too. The response does not contain them.
    void inventoryApi.productos().then(rememberOwnPrices, () => {})
    return updated
  },

  movimientos: (filter: { producto?: string; deposito?: string; limite?: number } = {}, signal?: AbortSignal) =>
    get(withQuery(path`/movimientos`, filter), listIn<StockMovement>('movimientos'), { signal }),

  registrarMovimiento: (movement: NewMovement) =>
    post(path`/movimientos`, movement, responseWith<{ stockActual: number }>({ stockActual: 'number' })),

  transferir: (transfer: NewTransfer) => post(path`/transferencias`, transfer, anyResponse),
}
