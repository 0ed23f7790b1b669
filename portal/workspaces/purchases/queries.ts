/*
 * Defines the React Query options that load the lists of suppliers, purchase orders, payment
 * orders and payments, plus the key lists used to invalidate them. Each query hands its abort
 * signal to the API call, so cancelling the query reaches the request.
 */
import { queryOptions } from '@tanstack/react-query'
import { STOCK_KEYS } from '../shared/inventory/queries.ts'
import { acceptBankAccountsOfNewOrders } from './payment-orders/paymentOrderSteps.ts'
import { purchasesApi } from './purchasesApi.ts'

/**
 * Must contain the key of each query below, because `PAGE_KEYS` is built from it. `as const` keeps
 * the literal names for `CacheNames`.
 */
export const PURCHASES_KEYS = ['pur-proveedores', 'pur-ordenes', 'pur-ordenes-pago', 'pur-pagos'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<(typeof PURCHASES_KEYS)[number]> {}
}

/** Receiving an order changes the stock, so every write also invalidates the stock queries. */
export const PAGE_KEYS = [...PURCHASES_KEYS, ...STOCK_KEYS] as const

export const suppliersQuery = queryOptions({
  queryKey: ['pur-proveedores'],
  queryFn: ({ signal }) => purchasesApi.proveedores('', signal),
})

export const purchaseOrdersQuery = queryOptions({
  queryKey: ['pur-ordenes'],
  queryFn: ({ signal }) => purchasesApi.ordenes('', signal),
})

export const paymentOrdersQuery = queryOptions({
  queryKey: ['pur-ordenes-pago'],
  // Runs the bank account step on every fetch, refetches included, before any component sees the
  // orders. If that step throws, the query fails.
  async queryFn({ signal }) {
    const orders = await purchasesApi.ordenesPago('', signal)
    acceptBankAccountsOfNewOrders(orders)
    return orders
  },
})

export const paymentsQuery = queryOptions({
  queryKey: ['pur-pagos'],
  queryFn: ({ signal }) => purchasesApi.pagos('', signal),
})
