import { queryOptions } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import { isNotFound } from '#core/api/errors.ts'
import { isRunActive } from '#core/chat/transport.ts'

const POLL_MS = 1000
const SLOWEST_POLL_MS = 30_000

/** Follows a job until it ends or no longer exists. While the server fails, it asks less and less often. */
export const jobQuery = (id: string) =>
  queryOptions({
    queryKey: ['job', id],
    queryFn: () => apiClient.job(id),
    retry: false,
    refetchInterval: ({ state: { data, error, errorUpdateCount } }) => {
      if (isNotFound(error) || (data && !isRunActive(data.status))) return false
      return error ? Math.min(POLL_MS * 2 ** errorUpdateCount, SLOWEST_POLL_MS) : POLL_MS
    },
  })
