import type { StaleKeys } from '#core/cacheKeys.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames
    extends Names<
      'obj-rows' | 'obj-preview' | 'obj-related' | 'obj-history' | 'obj-pending' | 'obj-sources' | 'obj-rules'
    > {}
}

/**
 * The cache keys to refetch after a row has changed. They include all of the company's tables, because a row also shows
 * the titles of related rows in other tables.
 */
export const OBJECT_KEYS: StaleKeys = ['obj-rows', 'obj-related', 'obj-history', 'obj-pending', 'widget']
