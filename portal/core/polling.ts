import type { QueryState } from '@tanstack/react-query'
import { isNotFound } from './api/errors.ts'

const MAX_POLL_INTERVAL_MS = 30_000

export const pollInterval = (active: unknown, fastMs = 3000, slowMs = 10_000) => (active ? fastMs : slowMs)

type Polled<Data> = {
  state: Pick<QueryState<Data>, 'data' | 'error' | 'dataUpdatedAt' | 'errorUpdatedAt' | 'errorUpdateCount'>
}

/**
 * Options for a query that polls a record until it is final or no longer exists. While the server fails, it polls less
 * and less often, without any other retries.
 */
export const createPollingOptions = <Data>(everyMs: number, isFinal: (data: Data) => boolean) => ({
  retry: false,
  refetchInterval({ state }: Polled<Data>) {
    if (isNotFound(state.error) || (state.data !== undefined && isFinal(state.data))) return false
    if (!state.error) return everyMs
    // Each error doubles the interval. Calculate it from the time since the last success, because `errorUpdateCount`
    // includes the errors of earlier outages. Use that count only if no request has succeeded yet.
    const later = state.dataUpdatedAt
      ? everyMs + state.errorUpdatedAt - state.dataUpdatedAt
      : everyMs * 2 ** state.errorUpdateCount
    return Math.max(everyMs, Math.min(later, MAX_POLL_INTERVAL_MS))
  },
})
