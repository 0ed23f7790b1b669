// Queries that several connection panes share.
import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { SyncJob } from '#core/api/platformRecords.ts'
import { createPollingOptions } from '#core/polling.ts'
import { jobsQuery } from '#core/queries.ts'

export const connectionRequestsQuery = queryOptions({ queryKey: ['requests'], queryFn: () => apiClient.requests() })
export const schedulesQuery = queryOptions({ queryKey: ['schedules'], queryFn: () => apiClient.schedules() })
export const mailQuery = queryOptions({
  queryKey: ['mail'],
  queryFn: () => apiClient.mail(),
  refetchOnWindowFocus: 'always',
})

export const waitingConnectionsQuery = queryOptions({
  queryKey: ['platforms', 'waiting'],
  queryFn: () => apiClient.waitingConnections(),
})

export const accountsQuery = (platform: string) =>
  queryOptions({ queryKey: ['accounts', platform], queryFn: () => apiClient.accounts(platform) })

/** The list of runs, polled while it is visible, because a run may start at any time. */
export const polledJobsQuery = queryOptions({ ...jobsQuery, ...createPollingOptions<SyncJob[]>(3000, () => false) })
