import type { Query, QueryClient } from '@tanstack/react-query'

/**
 * The words that a cache key may begin with, so that a misspelt one does not compile. Here stand those that the core
 * reads, and those that live events and the chat make stale. Every other area adds its own, beside its query or,
 * for several, in a `cacheNames.d.ts` like the chat's:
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

/** Everything under a first word, or under the beginning of a key. */
export type StaleKeys = readonly (CacheName | CacheKey)[]

/** Not what is read once and for all. */
export const canBecomeStale = ({ options }: Query) =>
  !('staleTime' in options && options.staleTime === Number.POSITIVE_INFINITY)

/**
 * After a write: of what is on screen, `keys` are read again. Whatever is out of sight is read when it is next shown,
 * named or not: a payment also changes the treasury and the result, and no area knows the others' keys. Never rejects.
 */
export async function refreshKeys(cache: QueryClient, keys: StaleKeys) {
  void cache.invalidateQueries({ type: 'inactive', predicate: canBecomeStale, refetchType: 'none' })
  const filters = keys.map((key) => ({ queryKey: typeof key === 'string' ? ([key] as const) : key }))
  // A first load that is still on its way would count as fresh, without what was just written.
  await Promise.all(filters.map((filter) => cache.cancelQueries(filter)))
  await Promise.all(filters.map((filter) => cache.invalidateQueries(filter)))
}
