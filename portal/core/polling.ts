import { isNotFound } from './api/errors.ts'

const SLOWEST_POLL_MS = 30_000

export const pollInterval = (active: unknown, fastMs = 3000, slowMs = 10_000) => (active ? fastMs : slowMs)

type Polled<Data> = { state: { data: Data | undefined; error: unknown; errorUpdateCount: number } }

/**
 * Options for a query that follows a record until it is final or no longer exists. While the server fails, it asks
 * less and less often; the next poll is its retry.
 */
export const pollUntilFinal = <Data>(everyMs: number, isFinal: (data: Data) => boolean) => ({
  retry: false,
  refetchInterval({ state: { data, error, errorUpdateCount } }: Polled<Data>) {
    if (isNotFound(error) || (data !== undefined && isFinal(data))) return false
    return error ? Math.max(everyMs, Math.min(everyMs * 2 ** errorUpdateCount, SLOWEST_POLL_MS)) : everyMs
  },
})
