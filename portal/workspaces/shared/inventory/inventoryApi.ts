import { anyReply, listIn, recordIn, replyWith } from '#core/api/answers.ts'
import { mustBeAsShown } from '#core/api/newest.ts'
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

/** A record with an `id` is changed, any other is added. */
function save<Saved>(list: string, field: string, record: { id?: string }) {
  const saved = recordIn<Saved>(field)
  return record.id ? put(path`/${list}/${record.id}`, record, saved) : post(path`/${list}`, record, saved)
}

export const inventoryApi = {
  resumen: (signal?: AbortSignal) =>
    get(path`/resumen`, replyWith<StockSummary>({ productosActivos: 'number', valorizacion: 'rows' }), { signal }),

  depositos: (onlyActive = false, signal?: AbortSignal) =>
    get(withQuery(path`/depositos`, { activos: onlyActive ? 1 : null }), listIn<Warehouse>('depositos'), { signal }),

  guardarDeposito: (warehouse: NewWarehouse & { id?: string }) => save<Warehouse>('depositos', 'deposito', warehouse),

  productos({ q, categoria, tipo, soloBajoMinimo }: ProductFilter = {}, signal?: AbortSignal) {
    const query = { q, categoria, tipo, bajo_minimo: soloBajoMinimo ? 1 : null }
    return get(withQuery(path`/productos`, query), listIn<StockProduct>('productos'), { signal })
  },

  guardarProducto: (product: NewProduct & { id?: string }) => save<StockProduct>('productos', 'producto', product),

  async actualizarPreciosMasivo(update: PriceUpdate, shown: StockProduct[] = []) {
    // A colleague may have changed them already, and both percentages would count.
    const field = update.campo === 'precio' ? 'precioCentavos' : 'costoCentavos'
    const now = new Map((await inventoryApi.productos()).map((product) => [product.id, product[field]]))
    mustBeAsShown(
      shown.map(({ id }) => now.get(id)),
      shown.map((product) => product[field]),
    )
    const answer = replyWith<{ actualizados: number }>({ actualizados: 'number' })
    return post(path`/productos/precios-masivos`, update, answer)
  },

  movimientos: (filter: { producto?: string; deposito?: string; limite?: number } = {}, signal?: AbortSignal) =>
    get(withQuery(path`/movimientos`, filter), listIn<StockMovement>('movimientos'), { signal }),

  registrarMovimiento: (movement: NewMovement) =>
    post(path`/movimientos`, movement, replyWith<{ stockActual: number }>({ stockActual: 'number' })),

  transferir: (transfer: NewTransfer) => post(path`/transferencias`, transfer, anyReply),
}
