import { assertUnchangedSinceTyping, type Snapshot } from '#core/api/concurrentChanges.ts'
import { anyResponse, listIn, recordIn, responseWith } from '#core/api/responseChecks.ts'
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

/** Returns the prices and costs of all products, to detect whether a colleague changed them before a price update. */
export const pricesOf = (products: StockProduct[]) =>
  Object.fromEntries(products.map(({ id, precioCentavos, costoCentavos }) => [id, [precioCentavos, costoCentavos]]))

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

  guardarProducto: (product: NewProduct & { id?: string }) => save<StockProduct>('productos', 'producto', product),

  async actualizarPreciosMasivo(update: PriceUpdate, snapshot: Snapshot<ReturnType<typeof pricesOf>>) {
    // If a colleague has already updated the prices, both percentages would be applied.
    assertUnchangedSinceTyping(pricesOf(await inventoryApi.productos()), snapshot)
    const response = responseWith<{ actualizados: number }>({ actualizados: 'number' })
    return post(path`/productos/precios-masivos`, update, response)
  },

  movimientos: (filter: { producto?: string; deposito?: string; limite?: number } = {}, signal?: AbortSignal) =>
    get(withQuery(path`/movimientos`, filter), listIn<StockMovement>('movimientos'), { signal }),

  registrarMovimiento: (movement: NewMovement) =>
    post(path`/movimientos`, movement, responseWith<{ stockActual: number }>({ stockActual: 'number' })),

  transferir: (transfer: NewTransfer) => post(path`/transferencias`, transfer, anyResponse),
}
