import { queryOptions } from '@tanstack/react-query'
import { clientPortalApi } from '../clientPortalApi.ts'

export const PAGE_KEYS = ['portal-enlaces', 'portal-envios', 'portal-dunning', 'portal-dunning-eval'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<(typeof PAGE_KEYS)[number]> {}
}

export const linksQuery = queryOptions({
  queryKey: ['portal-enlaces'],
  queryFn: ({ signal }) => clientPortalApi.enlaces(signal),
})

export const submissionsQuery = queryOptions({
  queryKey: ['portal-envios'],
  queryFn: ({ signal }) => clientPortalApi.envios(signal),
})

export const dunningRulesQuery = queryOptions({
  queryKey: ['portal-dunning'],
  queryFn: ({ signal }) => clientPortalApi.reglasDunning(signal),
})

export const remindersQuery = queryOptions({
  queryKey: ['portal-dunning-eval'],
  queryFn: ({ signal }) => clientPortalApi.evaluarDunning(signal),
})
