import { queryOptions } from '@tanstack/react-query'
import { apiClient } from './api/apiClient.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'channels'> {}
}

/** The company's channels, scheduled reports and latest deliveries. Only administrators may fetch them. */
export const channelsQuery = queryOptions({ queryKey: ['channels'], queryFn: () => apiClient.channels() })

/** Returns the names of the active channels that send to this address, separated by commas. */
export async function fetchChannelNamesFor(address: string) {
  const isSame = (other: string) => other.toLowerCase() === address.toLowerCase()
  const { canales } = await apiClient.channels()
  const reaching = canales.filter(({ activo, config }) => activo && config.para?.some(isSame))
  return reaching.map(({ nombre }) => nombre).join(', ')
}
