import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { asRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { isRecordList, validateResponse } from '../shared/validateResponse.ts'
import type { Period } from './periods.ts'

export const RECONCILE_KEYS = ['recon-matches', 'reconcile'] as const

export const periodFiguresQuery = ({ desde, hasta }: Period) =>
  queryOptions({
    queryKey: ['reconcile', [desde, hasta]],
    queryFn: () =>
      validateResponse(apiClient.reconcile(desde, hasta), ({ periodo, ventas, liquidaciones, detalle }) => {
        const { pendientes, sin_identificar, ventas_con_diferencia } = asRecord(detalle)
        const lists = [pendientes, sin_identificar, ventas_con_diferencia]
        return isRecordList([periodo, ventas, liquidaciones]) && lists.every(isRecordList)
      }),
    placeholderData: keepPreviousData,
  })

export const matchesQuery = queryOptions({
  queryKey: ['recon-matches'],
  queryFn: () => apiClient.reconMatches(),
})

export const reconcilersQuery = queryOptions({
  queryKey: ['reconcilers'],
  queryFn: () => apiClient.reconcilers(),
})
