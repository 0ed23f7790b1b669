import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'destinations'> {}
}

export const documentsQuery = queryOptions({ queryKey: ['documents'], queryFn: () => apiClient.documents() })

/** `destinations` is the short list from which a widget's rows are sent. */
export const DESTINATION_KEYS = ['documents', 'destinations'] as const
