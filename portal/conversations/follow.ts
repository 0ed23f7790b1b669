// Follows a run: writes its events into the store and reconnects after each lost stream, until the run has finished,
// failed or been stopped.
import { apiClient } from '#core/api/apiClient.ts'
import { hasStatus } from '#core/api/errors.ts'
import { GATEWAY_STATUSES } from '#core/api/request.ts'
import { withTimeout } from '#core/api/timing.ts'
import { runUserAction } from '#core/api/write.ts'
import type { ChatStreamEvent } from '#core/chat/streamEvents.ts'
import { resumeChatStream } from '#core/chat/transport.ts'
import { closeTurn, RejectedMessage, type StreamEnd } from './closeTurn.ts'
import { patchConversation } from './conversationStore.ts'
import { detectLostConnection } from './detectLostConnection.ts'
import { fetchAndConfirm, reconnect } from './reconnect.ts'
import { assignStreamSlots, registerStreamReader } from './streamSlots.ts'
import { createTurnWriter, type TurnWriter } from './turnWriter.ts'
import { waitForStreamSlot } from './waitForStreamSlot.ts'

const STOP_TIMEOUT_MS = 5000

const activeFollows = new Map<string, { handle: AbortController; ended: PromiseWithResolvers<void> }>()
const followCounts = new Map<string, number>()
const stopRequests = new Map<string, Promise<boolean>>()

type OpenStream = (signal: AbortSignal) => AsyncIterable<ChatStreamEvent>

async function readStream(turn: TurnWriter, openStream: OpenStream, signal: AbortSignal, end: StreamEnd) {
  let isStreamStart = true
  const connection = detectLostConnection(turn.conversationId)
  // Uploading a message with large files may take long, so check for silence only when the server has it.
  if (!turn.findQuestion()?.unconfirmed) connection.confirmAlive()
  try {
    for await (const event of openStream(AbortSignal.any([signal, connection.lost]))) {
      signal.throwIfAborted()
      connection.confirmAlive()
      if (isStreamStart) turn.rewind()
      isStreamStart = false
      const isFirst = event.type !== 'title' && ++end.eventCount === 1
      if (isFirst) turn.confirm()
      if (event.type === 'done') end.finished = true
      turn.apply(event)
      if (isFirst) assignStreamSlots()
    }
  } catch (error) {
    if (error instanceof RejectedMessage) throw error
    if (hasStatus(error, ...GATEWAY_STATUSES)) end.unsentReason = error.message
  } finally {
    connection.stop()
  }
}

async function readUntilFinished(turn: TurnWriter, openFirstStream: OpenStream, signal: AbortSignal, end: StreamEnd) {
  const { conversationId } = turn
  const reader = registerStreamReader(conversationId, () => Boolean(turn.findQuestion()?.unconfirmed))
  let openStream = openFirstStream
  let slot: AbortSignal | undefined
  try {
    do {
      assignStreamSlots()
      slot = reader.slot() ?? (await waitForStreamSlot(conversationId, reader, signal))
      if (slot) await readStream(turn, openStream, AbortSignal.any([signal, slot]), end)
      signal.throwIfAborted()
      openStream = (resumed) => resumeChatStream(conversationId, resumed)
      // If the stream ended only because its slot was taken away, the run is still active. Then continue without
      // checking the history.
    } while (!end.finished && (slot?.aborted || (await reconnect(turn, signal))))
  } finally {
    reader.unregister()
  }
  end.finished = true
}

/** Asks the server to stop the run. Resolves to whether the server has confirmed that. */
export function requestStop(conversationId: string): Promise<boolean> {
  const request = withTimeout(
    () => runUserAction(() => apiClient.stopConversation(conversationId)),
    null,
    STOP_TIMEOUT_MS,
  )
  const isConfirmed = request.then(
    () => true,
    () => false,
  )
  stopRequests.set(conversationId, isConfirmed)
  return isConfirmed
}

/**
 * Call this if the user stopped the answer while the message was still being sent. Checks whether the message has
 * arrived. If the server is working on it, the request to stop arrived before the message, and is sent again.
 */
async function ensureSendIsStopped(turn: TurnWriter) {
  await wasStopConfirmed(turn.conversationId)
  const page = await withTimeout((timeout) => fetchAndConfirm(turn, timeout), turn.lifetime, STOP_TIMEOUT_MS).catch(
    () => {},
  )
  if (page?.en_curso && !turn.findQuestion()?.unconfirmed) void requestStop(turn.conversationId)
}

/**
 * Writes a stream into the store until the run ends. Never rejects, and always leaves the conversation idle.
 * `beforeIdle` runs just before that. It is the last moment to pause the queue, which otherwise sends its next message.
 */
export async function readChatStream(
  conversationId: string,
  answerId: number,
  openStream: OpenStream,
  beforeIdle?: (end: StreamEnd) => void,
): Promise<StreamEnd> {
  const turn = createTurnWriter(conversationId, answerId)
  const handle = new AbortController()
  const signal = AbortSignal.any([handle.signal, turn.lifetime])
  const ended = Promise.withResolvers<void>()
  activeFollows.set(conversationId, { handle, ended })
  followCounts.set(conversationId, (followCounts.get(conversationId) ?? 0) + 1)

  const end: StreamEnd = { eventCount: 0, finished: false, unconfirmed: false, stopped: false }
  try {
    await readUntilFinished(turn, openStream, signal, end)
  } catch (error) {
    end.finished = false
    if (!signal.aborted) end.failure = error as Error
  }
  end.stopped = handle.signal.aborted
  if (end.stopped && turn.findQuestion()?.unconfirmed) await ensureSendIsStopped(turn)
  end.unconfirmed = Boolean(turn.findQuestion()?.unconfirmed)

  if (activeFollows.get(conversationId)?.handle === handle) activeFollows.delete(conversationId)
  ended.resolve()
  if (turn.lifetime.aborted) return end
  beforeIdle?.(end)
  closeTurn(turn, end)
  return end
}

/**
 * Call this before a wait. The returned function tells whether a turn has begun since, even if it has already ended.
 */
export function detectNewTurn(conversationId: string): () => boolean {
  const before = followCounts.get(conversationId)
  return () => followCounts.get(conversationId) !== before
}

/**
 * Stops following the run, if there is one, and asks the server to stop it. Resolves when the answer has ended here.
 */
export async function stopFollowing(conversationId: string): Promise<void> {
  const follow = activeFollows.get(conversationId)
  if (!follow || follow.handle.signal.aborted) return
  patchConversation(conversationId, { stopping: true, stopFailed: false })
  void requestStop(conversationId)
  follow.handle.abort()
  await follow.ended.promise
}

/**
 * Resolves to whether the server has confirmed the last request to stop. Wait for this before sending: a message that
 * arrives before that request would be rejected, or be stopped instead of the previous answer.
 */
export const wasStopConfirmed = (conversationId: string) => stopRequests.get(conversationId)
