import { queryOptions } from '@tanstack/react-query'
import { serviciosCrmApi } from './serviciosCrmApi.ts'

export const SERVICE_DESK_KEYS = ['srv-tickets', 'srv-planes', 'srv-subs', 'srv-churn'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<(typeof SERVICE_DESK_KEYS)[number]> {}
}

export const ticketsQuery = queryOptions({
  queryKey: ['srv-tickets'],
  queryFn: ({ signal }) => serviciosCrmApi.tickets(signal),
})

export const plansQuery = queryOptions({
  queryKey: ['srv-planes'],
  queryFn: ({ signal }) => serviciosCrmApi.planes(signal),
})

export const subscriptionsQuery = queryOptions({
  queryKey: ['srv-subs'],
  queryFn: ({ signal }) => serviciosCrmApi.suscripciones(signal),
})

export const churnAlertsQuery = queryOptions({
  queryKey: ['srv-churn'],
  queryFn: ({ signal }) => serviciosCrmApi.churn(signal),
})
