import { queryOptions } from '@tanstack/react-query'
import { STOCK_KEYS } from '../shared/inventory/queries.ts'
import { posApi } from './posApi.ts'

export const TILL_KEYS = ['pos-turnos', 'pos-ventas', 'pos-mov-caja'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<(typeof TILL_KEYS)[number]> {}
}

export const PAGE_KEYS = [...TILL_KEYS, ...STOCK_KEYS, 'invoicing'] as const

/** Refetch whenever a tab of the page is opened, since colleagues sell at the same time. */
const staleTime = 0

export const shiftsQuery = queryOptions({
  queryKey: ['pos-turnos'],
  staleTime,
  queryFn: ({ signal }) => posApi.turnos(false, signal),
})

/** Queries the sales of a shift, or all sales if no shift is given. */
export const salesQuery = (shiftId?: string) =>
  queryOptions({
    queryKey: ['pos-ventas', shiftId],
    staleTime,
    queryFn: ({ signal }) => posApi.ventas(shiftId, signal),
  })

export const cashMovementsQuery = (shiftId: string) =>
  queryOptions({
    queryKey: ['pos-mov-caja', shiftId],
    staleTime,
    queryFn: ({ signal }) => posApi.movimientosCaja(shiftId, signal),
  })
