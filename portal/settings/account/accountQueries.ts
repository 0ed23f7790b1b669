/*
 * Holds the query options that the account cards pass to `useQuery`, so that two components using
 * the same options share one cache entry and one request. `connectedAppsQuery`, for example,
 * serves both the list of apps and the polling for a new one. After a write, a card names the
 * entries to refresh by these same keys, so a key changed here must change there too.
 */
import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'

type PersonalCacheName = 'two-factor' | 'auth-sessions' | 'connected-apps'
type TeamCacheName = 'auth-users' | 'access-meta' | 'auth-invites' | 'region' | 'connector-usage'

/**
 * Merges this pane's keys into the shared `CacheNames` interface. It affects types only and adds
 * nothing at run time.
 */
declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<PersonalCacheName | TeamCacheName> {}
}

export const twoStepQuery = queryOptions({ queryKey: ['two-factor'], queryFn: () => apiClient.twoFactor() })
export const sessionsQuery = queryOptions({ queryKey: ['auth-sessions'], queryFn: () => apiClient.sessions() })
export const regionQuery = queryOptions({ queryKey: ['region'], queryFn: () => apiClient.region() })
export const teamQuery = queryOptions({ queryKey: ['auth-users'], queryFn: () => apiClient.authUsers() })
export const invitesQuery = queryOptions({ queryKey: ['auth-invites'], queryFn: () => apiClient.invites() })
export const accessMetaQuery = queryOptions({
  queryKey: ['access-meta'],
  queryFn: () => apiClient.accessMeta(),
  // A new member may have joined, or a colleague may have changed permissions, since the last request.
  refetchOnMount: 'always',
})
export const connectedAppsQuery = queryOptions({
  queryKey: ['connected-apps'],
  queryFn: () => apiClient.connectedApps(),
})
export const connectorUsageQuery = queryOptions({
  queryKey: ['connector-usage'],
  queryFn: () => apiClient.connectorUsage(),
})
