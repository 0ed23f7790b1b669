/*
 * Contains the requests for online stores and the types and credential rules that go with them.
 * All requests go through one client for `/commerce`. Each call names the check that its response
 * has to pass and a fallback error text, so callers receive typed data.
 */
import { listIn, recordIn, responseWith } from '#core/api/responseChecks.ts'
import { createOperationalApi, path } from '../../shared/operationalApi.ts'

export type OnlineStore = {
  id: string
  nombre: string
  provider: 'tiendanube' | 'shopify' | 'woocommerce'
  depositoNombre: string
  pedidosImportados: number
  lastError: string
}

/**
 * Also the source of the type `CredentialField` and of the credential part of `StoreConnection`. A
 * credential added here becomes part of both.
 */
export const NO_CREDENTIALS = { storeId: '', storeUrl: '', accessToken: '', consumerKey: '', consumerSecret: '' }
type CredentialField = keyof typeof NO_CREDENTIALS

/** The credentials that each platform requires. */
export const REQUIRED_CREDENTIALS: Record<OnlineStore['provider'], CredentialField[]> = {
  tiendanube: ['storeId', 'accessToken'],
  shopify: ['storeUrl', 'accessToken'],
  woocommerce: ['storeUrl', 'consumerKey', 'consumerSecret'],
}

/** The data to connect a store. All fields are sent. An empty `warehouseId` means the main warehouse. */
export type StoreConnection = Pick<OnlineStore, 'provider' | 'nombre'> & { warehouseId: string } & typeof NO_CREDENTIALS
export type OrderSync = { nuevos: number; descontadosStock: number }

const { get, post } = createOperationalApi(path`/commerce`)
/**
 * Both synchronizations use the same error text.
 */
const SYNC_OPTIONS = { fallback: 'Error al sincronizar' }

export const storesApi = {
  list: (signal?: AbortSignal) =>
    get(path`/stores`, listIn<OnlineStore>('stores'), { signal, fallback: 'Error al cargar tiendas' }),

  // Sends the whole connection as the body, including blank credentials, and returns the record
  // under `store`.
  connect: (connection: StoreConnection) =>
    post(path`/stores`, connection, recordIn<OnlineStore>('store'), { fallback: 'No pudimos conectar la tienda.' }),

  // The ID in the path is the only input, hence the undefined body. Both counts must be numbers in
  // the response, because the success message prints them.
  syncOrders: (id: string) =>
    post(
      path`/stores/${id}/sync-orders`,
      undefined,
      responseWith<OrderSync>({ nuevos: 'number', descontadosStock: 'number' }),
      SYNC_OPTIONS,
    ),

  syncStock: (id: string) =>
    post(
      path`/stores/${id}/sync-stock`,
      undefined,
      responseWith<{ actualizados: number }>({ actualizados: 'number' }),
      SYNC_OPTIONS,
    ),
}
