/*
 * Defines the cached queries behind the stock pages and the list of their cache keys. Each query
 * hands on its abort signal, so a cancelled query can also stop its request.
 */
import { queryOptions } from '@tanstack/react-query'
import { inventoryApi } from '../shared/inventory/inventoryApi.ts'
import { STOCK_KEYS } from '../shared/inventory/queries.ts'
import { storesApi } from './stores/storesApi.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'inv-stores'> {}
}

/**
 * Also the limit for the search for similar movements before a booking, so that search covers as
 * many movements as the displayed list.
 */
export const LATEST_MOVEMENTS = 80

export const PAGE_KEYS = [...STOCK_KEYS, 'inv-stores'] as const

export const summaryQuery = queryOptions({
  queryKey: ['inv-resumen'],
  queryFn: ({ signal }) => inventoryApi.resumen(signal),
})

export const movementsQuery = queryOptions({
  queryKey: ['inv-movimientos'],
  queryFn: ({ signal }) => inventoryApi.movimientos({ limite: LATEST_MOVEMENTS }, signal),
})

export const storesQuery = queryOptions({ queryKey: ['inv-stores'], queryFn: ({ signal }) => storesApi.list(signal) })
