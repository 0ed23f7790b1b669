import { queryOptions } from '@tanstack/react-query'
import { apiClient } from './api/apiClient.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'channels'> {}
}

/** The company's channels, scheduled reports and latest deliveries. Only administrators may fetch them. */
export const channelsQuery = queryOptions({ queryKey: ['channels'], queryFn: () => apiClient.channels() })
