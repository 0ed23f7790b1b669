import type { Query, QueryClient } from '@tanstack/react-query'

/**
 * The words with which a cache key may begin. A misspelled key does not compile. This file has the words that the core,
 * the live events or the chat use. Other folders add their own words next to the query, or in a `cacheNames.d.ts` if
 * there are several:
 *
 *     declare module '#core/cacheKeys.ts' {
 *       interface CacheNames extends Names<'suppliers' | 'purchase-orders'> {}
 *     }
 */
export interface CacheNames
  extends Names<SessionCacheName | SignInCacheName | AssistantCacheName | BusinessCacheName> {}

type SessionCacheName = 'me' | 'auth-status' | 'info' | 'appearance'
type SignInCacheName = 'invite' | 'reset' | 'sign-in-code' | 'two-factor-enrollment' | 'whatsapp-preview'
type AssistantCacheName =
  | 'active-runs'
  | 'archivos'
  | 'conversations'
  | 'export-versions'
  | 'memory'
  | 'schedules'
  | 'task'
  | 'tasks-active'
  | 'workspace'
  | 'workspace-file'
type BusinessCacheName =
  | 'bank-accounting'
  | 'bank-dashboard'
  | 'bank-groups'
  | 'bank-history'
  | 'bank-workspace'
  | 'board'
  | 'detalle'
  | 'documents'
  | 'drive'
  | 'facets'
  | 'jobs'
  | 'mail'
  | 'platforms'
  | 'recon-matches'
  | 'reconcile'
  | 'reconcile-control'
  | 'reconcilers'
  | 'request'
  | 'requests'
  | 'sp-empresas'
  | 'sp-facturas'
  | 'sp-resumen'
  | 'widget'

export type Names<Name extends string> = Record<Name, true>
export type CacheName = keyof CacheNames
export type CacheKey = readonly [CacheName, ...unknown[]]

declare module '@tanstack/react-query' {
  interface Register {
    queryKey: CacheKey
  }
}

/** The cache keys whose data a write has changed. Each entry also stands for all longer keys that begin with it. */
export type StaleKeys = readonly (CacheName | CacheKey)[]

/** Whether a query can become stale. One with an infinite `staleTime` is refetched only where the code says so. */
export const canBecomeStale = ({ options }: Query) =>
  !('staleTime' in options && options.staleTime === Number.POSITIVE_INFINITY)

/**
 * Refetches the visible queries of `keys` after a write. All hidden queries are refetched when they are next shown,
 * because a write may affect any of them: a payment also changes the treasury. Never rejects.
 */
export async function refetchAfterWrite(cache: QueryClient, keys: StaleKeys) {
  void cache.invalidateQueries({ type: 'inactive', predicate: canBecomeStale, refetchType: 'none' })
  const filters = keys.map((key) => ({ queryKey: typeof key === 'string' ? ([key] as const) : key }))
  // Cancel running requests, because their responses may not include the change yet. `invalidateQueries` alone would
  // not repeat the first request of a query.
  await Promise.all(filters.map((filter) => cache.cancelQueries(filter)))
  await Promise.all(filters.map((filter) => cache.invalidateQueries(filter)))
}
