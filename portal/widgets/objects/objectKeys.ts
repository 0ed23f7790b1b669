import type { StaleKeys } from '#core/cacheKeys.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames
    extends Names<
      'obj-rows' | 'obj-preview' | 'obj-related' | 'obj-history' | 'obj-pending' | 'obj-sources' | 'obj-rules'
    > {}
}

/** What a change of rows makes stale. Of every object, since the rows of one show the titles of another. */
export const OBJECT_KEYS: StaleKeys = ['obj-rows', 'obj-related', 'obj-history', 'obj-pending', 'widget']
