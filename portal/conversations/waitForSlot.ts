import { pollInterval } from '#core/polling.ts'
import { activeRunsQuery } from '#core/queries.ts'
import { queryClient } from '#core/queryClient.ts'
import { type RegisteredReader, slotsAssigned } from './streamSlots.ts'

const ROUND_MS = pollInterval(true)

/** One request answers for all who wait. While it fails, the run counts as going on. */
async function hasEnded(conversationId: string, since: number) {
  const staleTime = Math.min(ROUND_MS, Date.now() - since)
  const runs = await queryClient.fetchQuery({ ...activeRunsQuery, staleTime }).catch(() => undefined)
  return runs !== undefined && !runs.includes(conversationId)
}

/** Gives the seat, or nothing when the run has ended meanwhile or the wait is aborted. */
export async function waitForSlot(conversationId: string, reader: RegisteredReader, signal: AbortSignal) {
  signal.throwIfAborted()
  const since = Date.now()
  const { promise: over, resolve: end } = Promise.withResolvers<void>()
  const stopWatching = slotsAssigned.subscribe(() => reader.slot() && end())
  const rounds = setInterval(async () => (await hasEnded(conversationId, since)) && end(), ROUND_MS)
  signal.addEventListener('abort', () => end(), { once: true })
  await over
  stopWatching()
  clearInterval(rounds)
  return reader.slot()
}
