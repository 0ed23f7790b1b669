import { queryOptions } from '@tanstack/react-query'
import { inventoryApi } from './inventoryApi.ts'

/** What goes stale when stock moves, on whichever page. */
export const STOCK_KEYS = ['inv-resumen', 'inv-productos', 'inv-depositos', 'inv-movimientos'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<(typeof STOCK_KEYS)[number]> {}
}

export const productsQuery = (search: string, onlyScarce: boolean) =>
  queryOptions({
    queryKey: ['inv-productos', search, onlyScarce],
    queryFn: ({ signal }) => inventoryApi.productos({ q: search, soloBajoMinimo: onlyScarce }, signal),
  })

/** The whole catalogue. Every page reads this one query, so that none shows the stock from before another's write. */
export const catalogueQuery = productsQuery('', false)

/** Inactive ones too. */
export const warehousesQuery = queryOptions({
  queryKey: ['inv-depositos'],
  queryFn: ({ signal }) => inventoryApi.depositos(false, signal),
})
