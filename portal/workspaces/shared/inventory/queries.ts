import { queryOptions } from '@tanstack/react-query'
import { inventoryApi } from './inventoryApi.ts'

/** The cache keys to refresh after a stock movement on any page. */
export const STOCK_KEYS = ['inv-resumen', 'inv-productos', 'inv-depositos', 'inv-movimientos'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<(typeof STOCK_KEYS)[number]> {}
}

export const productsQuery = (search: string, onlyLowStock: boolean) =>
  queryOptions({
    queryKey: ['inv-productos', search, onlyLowStock],
    queryFn: ({ signal }) => inventoryApi.productos({ q: search, soloBajoMinimo: onlyLowStock }, signal),
  })

/** All products. Every page uses this query, so that a write on one page updates the stock on all of them. */
export const allProductsQuery = productsQuery('', false)

/** All warehouses, including inactive ones. */
export const warehousesQuery = queryOptions({
  queryKey: ['inv-depositos'],
  queryFn: ({ signal }) => inventoryApi.depositos(false, signal),
})
