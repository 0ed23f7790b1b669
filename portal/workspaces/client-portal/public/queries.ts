import { queryOptions } from '@tanstack/react-query'
import { clientPortalApi } from '../clientPortalApi.ts'

export const PUBLIC_PORTAL_KEYS = ['public-portal'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'public-portal'> {}
}

export const portalViewQuery = (token: string) =>
  queryOptions({
    queryKey: ['public-portal', token],
    queryFn: ({ signal }) => clientPortalApi.publico(token, signal),
    enabled: token !== '',
    retry: false,
    // Refetch when the user returns to this tab, which may have been open for weeks. Otherwise customers could pay
    // again what they have already paid.
    refetchOnWindowFocus: 'always',
  })
