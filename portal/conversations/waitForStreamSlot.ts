import { pollInterval } from '#core/polling.ts'
import { activeRunsQuery } from '#core/queries.ts'
import { queryClient } from '#core/queryClient.ts'
import { type RegisteredReader, slotAssignmentCount } from './streamSlots.ts'

const CHECK_MS = pollInterval(true)

/** Returns whether the run has ended. If the request fails, returns false. All waiting readers share one request. */
async function hasRunEnded(conversationId: string, since: number) {
  const staleTime = Math.min(CHECK_MS, Date.now() - since)
  const runs = await queryClient.fetchQuery({ ...activeRunsQuery, staleTime }).catch(() => undefined)
  return runs !== undefined && !runs.includes(conversationId)
}

/** Waits for a slot and returns it. Returns undefined if the run has ended or the wait was aborted. */
export async function waitForStreamSlot(conversationId: string, reader: RegisteredReader, signal: AbortSignal) {
  signal.throwIfAborted()
  const since = Date.now()
  const { promise: ended, resolve: stopWaiting } = Promise.withResolvers<void>()
  const stopWatching = slotAssignmentCount.subscribe(() => reader.slot() && stopWaiting())
  const checks = setInterval(async () => (await hasRunEnded(conversationId, since)) && stopWaiting(), CHECK_MS)
  signal.addEventListener('abort', () => stopWaiting(), { once: true })
  await ended
  stopWatching()
  clearInterval(checks)
  return reader.slot()
}
