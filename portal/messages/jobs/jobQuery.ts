import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { SyncJob } from '#core/api/platformRecords.ts'
import { isRunActive } from '#core/chat/transport.ts'
import { createPollingOptions } from '#core/polling.ts'

const POLL_MS = 1000

export const jobQuery = (id: string) =>
  queryOptions({
    queryKey: ['job', id],
    queryFn: () => apiClient.job(id),
    ...createPollingOptions(POLL_MS, (job: SyncJob) => !isRunActive(job.status)),
  })
