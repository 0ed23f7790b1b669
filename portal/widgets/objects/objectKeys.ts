import type { StaleKeys } from '#core/cacheKeys.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames
    extends Names<
      'obj-rows' | 'obj-preview' | 'obj-related' | 'obj-history' | 'obj-pending' | 'obj-sources' | 'obj-rules'
    > {}
}

/**
 * The cache keys that a changed row makes stale. They are not limited to one object, because rows show the titles of
 * related rows.
 */
export const OBJECT_KEYS: StaleKeys = ['obj-rows', 'obj-related', 'obj-history', 'obj-pending', 'widget']
