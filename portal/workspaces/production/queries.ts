/*
 * Defines the cached reads of the production page. Each passes the query's abort signal on, so a
 * cancelled query can also cancel its request.
 */
import { queryOptions } from '@tanstack/react-query'
import { STOCK_KEYS } from '../shared/inventory/queries.ts'
import { produccionApi } from './produccionApi.ts'

/**
 * These names must match the query keys below. The type derived from them also extends
 * `CacheNames`.
 */
const OWN_KEYS = ['mfg-recetas', 'mfg-ordenes', 'mfg-proyectos'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<(typeof OWN_KEYS)[number]> {}
}

export const PAGE_KEYS = [...OWN_KEYS, ...STOCK_KEYS] as const

export const recipesQuery = queryOptions({
  queryKey: ['mfg-recetas'],
  queryFn: ({ signal }) => produccionApi.recetas(signal),
})
export const ordersQuery = queryOptions({
  queryKey: ['mfg-ordenes'],
  queryFn: ({ signal }) => produccionApi.ordenes(signal),
})
export const projectsQuery = queryOptions({
  queryKey: ['mfg-proyectos'],
  queryFn: ({ signal }) => produccionApi.proyectos(signal),
})
