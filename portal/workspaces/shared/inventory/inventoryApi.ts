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
function createOrUpdate<Saved>(list: string, responseField: string, record: { id?: string }) {
  const saved = recordIn<Saved>(responseField)
  return record.id ? put(path`/${list}/${record.id}`, record, saved) : post(path`/${list}`, record, saved)
}

type PricedProduct = Partial<Pick<StockProduct, 'id' | 'sku' | 'precioCentavos' | 'costoCentavos'>>

/**
 * Returns the prices and costs of all products, to detect whether a colleague has changed them. Missing amounts are
 * left out, because a price update does not change them.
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
let savedPrices: Record<string, number> = {}
// Forget these prices when the session ends or changes its company, because another company may have products with the
// same SKUs.
sessionEndStore.subscribe(() => {
  savedPrices = {}
})

export function rememberSavedPrices(products: PricedProduct[]) {
  savedPrices = { ...savedPrices, ...pricesOf(products) }
}

export const inventoryApi = {
  resumen: (signal?: AbortSignal) =>
    get(path`/resumen`, responseWith<StockSummary>({ productosActivos: 'number', valorizacion: 'rows' }), { signal }),

  depositos: (onlyActive = false, signal?: AbortSignal) =>
    get(withQuery(path`/depositos`, { activos: onlyActive ? 1 : null }), listIn<Warehouse>('depositos'), { signal }),

  guardarDeposito: (warehouse: NewWarehouse & { id?: string }) =>
    createOrUpdate<Warehouse>('depositos', 'deposito', warehouse),

  productos({ q, categoria, tipo, soloBajoMinimo }: ProductFilter = {}, signal?: AbortSignal) {
    const query = { q, categoria, tipo, bajo_minimo: soloBajoMinimo ? 1 : null }
    return get(withQuery(path`/productos`, query), listIn<StockProduct>('productos'), { signal })
  },

  async guardarProducto(product: NewProduct & { id?: string }) {
    const saved = await createOrUpdate<StockProduct>('productos', 'producto', product)
    rememberSavedPrices([product])
    return saved
  },

  async actualizarPreciosMasivo(update: PriceUpdate, snapshot: Snapshot<ReturnType<typeof pricesOf>>) {
    const prices = pricesOf(await inventoryApi.productos())
    // Prices that the user has saved here do not count as changed by a colleague, unless their amounts have changed
    // again.
    const knownPrices = Object.entries(savedPrices).filter(([key, amount]) => prices[key] === amount)
    snapshot.data = { ...snapshot.data, ...Object.fromEntries(knownPrices) }
    savedPrices = {}
    // Throw if a colleague has changed the prices. Otherwise two people could apply the same increase one after the
    // other.
    assertUnchangedSinceTyping(prices, snapshot)
    const response = responseWith<{ actualizados: number }>({ actualizados: 'number' })
    const updated = await post(path`/productos/precios-masivos`, update, response)
    // The updated prices also count as saved by the user. Fetch them, because the response does not contain them.
    void inventoryApi.productos().then(rememberSavedPrices, () => {})
    return updated
  },

  movimientos: (filter: { producto?: string; deposito?: string; limite?: number } = {}, signal?: AbortSignal) =>
    get(withQuery(path`/movimientos`, filter), listIn<StockMovement>('movimientos'), { signal }),

  registrarMovimiento: (movement: NewMovement) =>
    post(path`/movimientos`, movement, responseWith<{ stockActual: number }>({ stockActual: 'number' })),

  transferir: (transfer: NewTransfer) => post(path`/transferencias`, transfer, anyResponse),
}
