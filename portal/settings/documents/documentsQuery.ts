import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'destinations'> {}
}

export const documentsQuery = queryOptions({ queryKey: ['documents'], queryFn: () => apiClient.documents() })

/**
 * The cache keys that a changed destination makes stale. `destinations` is the short list in a widget's send dialog.
 */
export const DESTINATION_QUERY_KEYS = ['documents', 'destinations'] as const
