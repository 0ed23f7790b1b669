import { queryOptions } from '@tanstack/react-query'
import { STOCK_KEYS } from '../shared/inventory/queries.ts'
import { purchasesApi } from './purchasesApi.ts'
import type { PaymentOrder } from './records.ts'

export const PURCHASES_KEYS = ['pur-proveedores', 'pur-ordenes', 'pur-ordenes-pago', 'pur-pagos'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<(typeof PURCHASES_KEYS)[number]> {}
}

/** Goods that are received move stock. */
export const PAGE_KEYS = [...PURCHASES_KEYS, ...STOCK_KEYS] as const

export const suppliersQuery = queryOptions({
  queryKey: ['pur-proveedores'],
  queryFn: ({ signal }) => purchasesApi.proveedores('', signal),
})

export const ordersQuery = queryOptions({
  queryKey: ['pur-ordenes'],
  queryFn: ({ signal }) => purchasesApi.ordenes('', signal),
})

/**
 * An order goes to the account that its supplier has now. It keeps the one that was read here first, also during a long
 * look at another page: whoever sends money must hear of the change.
 */
export const paymentOrdersQuery = queryOptions({
  queryKey: ['pur-ordenes-pago'],
  async queryFn({ client, queryKey, signal }) {
    const orders = await purchasesApi.ordenesPago('', signal)
    const read = new Map(client.getQueryData<PaymentOrder[]>(queryKey)?.map(({ id, cbuLeido }) => [id, cbuLeido]))
    return orders.map((order) => ({ ...order, cbuLeido: read.get(order.id) ?? (order.proveedorCbu || '') }))
  },
  gcTime: Number.POSITIVE_INFINITY,
})

export const paymentsQuery = queryOptions({
  queryKey: ['pur-pagos'],
  queryFn: ({ signal }) => purchasesApi.pagos('', signal),
})
