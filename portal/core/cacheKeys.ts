import type { Query, QueryClient } from '@tanstack/react-query'

/**
 * The words with which a cache key may begin, so that a misspelled key does not compile. Defined here are those that
 * the core uses, and those that live events and the chat make stale. Every other area adds its own next to its query,
 * or in a `cacheNames.d.ts` if there are several:
 *
 *     declare module '#core/cacheKeys.ts' {
 *       interface CacheNames extends Names<'suppliers' | 'purchase-orders'> {}
 *     }
 */
export interface CacheNames extends Names<SessionName | SignInName | AssistantName | BusinessName> {}

type SessionName = 'me' | 'auth-status' | 'info' | 'appearance'
type SignInName = 'invite' | 'reset' | 'sign-in-code' | 'two-factor-enrollment' | 'whatsapp-preview'
type AssistantName =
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
type BusinessName =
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

/**
 * Cache keys that a write has made stale. A first word or the beginning of a key includes all keys that begin with it.
 */
export type StaleKeys = readonly (CacheName | CacheKey)[]

/** Whether a query can become stale. Those with an infinite `staleTime` are fetched only once. */
export const canBecomeStale = ({ options }: Query) =>
  !('staleTime' in options && options.staleTime === Number.POSITIVE_INFINITY)

/**
 * Refetches the visible queries of `keys` after a write. Hidden queries are all refetched when they are next shown: a
 * payment also changes the treasury and the result, and no area knows the keys of the others. Never rejects.
 */
export async function refetchAfterWrite(cache: QueryClient, keys: StaleKeys) {
  void cache.invalidateQueries({ type: 'inactive', predicate: canBecomeStale, refetchType: 'none' })
  const filters = keys.map((key) => ({ queryKey: typeof key === 'string' ? ([key] as const) : key }))
  // A first request that is still running would count as fresh, although it may not include what was just written.
  await Promise.all(filters.map((filter) => cache.cancelQueries(filter)))
  await Promise.all(filters.map((filter) => cache.invalidateQueries(filter)))
}
