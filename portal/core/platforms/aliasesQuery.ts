import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '../api/apiClient.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'aliases'> {}
}

/** The numbers that platforms report for stores, accounts and terminals, with the names that the user gave them. */
export const aliasesQuery = queryOptions({ queryKey: ['aliases'], queryFn: () => apiClient.aliases() })
