// Receives the agent's answer: writes its events into the store and reconnects after each lost stream, until the run
// has finished, failed or been stopped.
import { apiClient } from '#core/api/apiClient.ts'
import { hasStatus } from '#core/api/errors.ts'
import { GATEWAY_STATUSES } from '#core/api/request.ts'
import { withTimeout } from '#core/api/timing.ts'
import { runUserAction } from '#core/api/write.ts'
import type { ChatStreamEvent } from '#core/chat/streamEvents.ts'
import { resumeChatStream } from '#core/chat/transport.ts'
import { patchConversation } from './conversationStore.ts'
import { detectLostConnection } from './detectLostConnection.ts'
import { finishTurn, RejectedMessage, type StreamEnd } from './finishTurn.ts'
import { assignStreamSlots, registerStreamReader } from './streamSlots.ts'
import { fetchAndConfirmQuestion, syncTurnWithHistory } from './syncTurnWithHistory.ts'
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
  // Uploading large files may take long without any event. So detect a lost connection only when the server has the
  // message.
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

async function readStreamsUntilFinished(
  turn: TurnWriter,
  openFirstStream: OpenStream,
  signal: AbortSignal,
  end: StreamEnd,
) {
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
      // If the stream ended only because it lost its slot, the run is still active. Continue without checking the
      // history.
    } while (!end.finished && (slot?.aborted || (await syncTurnWithHistory(turn, signal))))
  } finally {
    reader.unregister()
  }
  end.finished = true
}

/** Asks the server to stop the run. Resolves to false if the server does not confirm the stop. */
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
 * Handles a stop that the user requested while the message was still being sent. If the message is being answered, the
 * request to stop arrived before the message, and is sent again.
 */
async function stopIfMessageArrived(turn: TurnWriter) {
  await waitForStopConfirmation(turn.conversationId)
  const page = await withTimeout(
    (timeout) => fetchAndConfirmQuestion(turn, timeout),
    turn.lifetime,
    STOP_TIMEOUT_MS,
  ).catch(() => {})
  if (page?.en_curso && !turn.findQuestion()?.unconfirmed) void requestStop(turn.conversationId)
}

/**
 * Receives a stream and writes its events into the store until the run ends. Never rejects. `beforeIdle` is called
 * before the conversation becomes idle, and can still pause the queue. After that, the queue sends its next message.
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
    await readStreamsUntilFinished(turn, openStream, signal, end)
  } catch (error) {
    end.finished = false
    if (!signal.aborted) end.failure = error as Error
  }
  end.stopped = handle.signal.aborted
  if (end.stopped && turn.findQuestion()?.unconfirmed) await stopIfMessageArrived(turn)
  end.unconfirmed = Boolean(turn.findQuestion()?.unconfirmed)

  if (activeFollows.get(conversationId)?.handle === handle) activeFollows.delete(conversationId)
  ended.resolve()
  if (turn.lifetime.aborted) return end
  beforeIdle?.(end)
  finishTurn(turn, end)
  return end
}

/** Returns a function that tells whether a new turn has begun since this call, even if that turn has already ended. */
export function trackNewTurns(conversationId: string): () => boolean {
  const before = followCounts.get(conversationId)
  return () => followCounts.get(conversationId) !== before
}

/**
 * Stops receiving the current answer, if there is one, and asks the server to stop the run. Resolves when the answer on
 * screen has ended.
 */
export async function abortCurrentAnswer(conversationId: string): Promise<void> {
  const follow = activeFollows.get(conversationId)
  if (!follow || follow.handle.signal.aborted) return
  patchConversation(conversationId, { stopping: true, stopFailed: false })
  void requestStop(conversationId)
  follow.handle.abort()
  await follow.ended.promise
}

/**
 * Resolves when the last request to stop has ended: to true if the server confirmed the stop. Wait for this before
 * sending. Otherwise the server could reject the new message, or stop it instead of the previous answer.
 */
export const waitForStopConfirmation = (conversationId: string) => stopRequests.get(conversationId)
