// A follow reads one run into the store: through every lost stream, until it is finished, stopped or has failed.
import { apiClient } from '#core/api/apiClient.ts'
import { withTimeout } from '#core/api/timing.ts'
import { runUserAction } from '#core/api/write.ts'
import type { ChatStreamEvent } from '#core/chat/streamEvents.ts'
import { resumeChatStream } from '#core/chat/transport.ts'
import { closeTurn, RejectedMessage, type StreamEnd } from './closeTurn.ts'
import { patchConversation } from './conversationStore.ts'
import { detectLostConnection } from './detectLostConnection.ts'
import { confirmIfRecorded, reconnect } from './reconnect.ts'
import { assignSlots, registerReader } from './streamSlots.ts'
import { createTurnWriter, type TurnWriter } from './turnWriter.ts'
import { waitForSlot } from './waitForSlot.ts'

const STOP_PATIENCE_MS = 5000

const activeFollows = new Map<string, { handle: AbortController; over: PromiseWithResolvers<void> }>()
const followsBegun = new Map<string, number>()
const stopRequests = new Map<string, Promise<boolean>>()

type Source = (signal: AbortSignal) => AsyncIterable<ChatStreamEvent>

async function read(turn: TurnWriter, source: Source, signal: AbortSignal, end: StreamEnd) {
  let isStreamStart = true
  const connection = detectLostConnection(turn.conversationId)
  // A message may be long on its way, with heavy files.
  if (!turn.question()?.unconfirmed) connection.confirmAlive()
  try {
    for await (const event of source(AbortSignal.any([signal, connection.lost]))) {
      signal.throwIfAborted()
      connection.confirmAlive()
      if (isStreamStart) turn.rewind()
      isStreamStart = false
      const isFirst = event.type !== 'title' && ++end.eventCount === 1
      if (isFirst) turn.confirm()
      if (event.type === 'done') end.finished = true
      turn.apply(event)
      if (isFirst) assignSlots()
    }
  } catch (error) {
    if (error instanceof RejectedMessage) throw error
  } finally {
    connection.stop()
  }
}

async function readUntilFinished(turn: TurnWriter, first: Source, signal: AbortSignal, end: StreamEnd) {
  const { conversationId } = turn
  const reader = registerReader(conversationId, () => Boolean(turn.question()?.unconfirmed))
  let source = first
  let slot: AbortSignal | undefined
  try {
    do {
      assignSlots()
      slot = reader.slot() ?? (await waitForSlot(conversationId, reader, signal))
      if (slot) await read(turn, source, AbortSignal.any([signal, slot]), end)
      signal.throwIfAborted()
      source = (resumed) => resumeChatStream(conversationId, resumed)
      // A reader that had to give up its seat knows that the turn goes on.
    } while (!end.finished && (slot?.aborted || (await reconnect(turn, signal))))
  } finally {
    reader.unregister()
  }
  end.finished = true
}

export function requestStop(conversationId: string): Promise<boolean> {
  const request = withTimeout(
    () => runUserAction(() => apiClient.stopConversation(conversationId)),
    null,
    STOP_PATIENCE_MS,
  )
  const isConfirmed = request.then(
    () => true,
    () => false,
  )
  stopRequests.set(conversationId, isConfirmed)
  return isConfirmed
}

/** A stop in the middle of a send leaves open whether the server has the message, and may have overtaken it. */
async function settleStoppedSend(turn: TurnWriter) {
  await wasStopConfirmed(turn.conversationId)
  const page = await withTimeout(
    (patience) => confirmIfRecorded(turn, patience),
    turn.lifetime,
    STOP_PATIENCE_MS,
  ).catch(() => {})
  if (page?.en_curso && !turn.question()?.unconfirmed) void requestStop(turn.conversationId)
}

/**
 * Never rejects, and always leaves the conversation idle. `beforeIdle` runs while it is still busy, which is the last
 * moment to keep a queued message from going out.
 */
export async function readChatStream(
  conversationId: string,
  answerId: number,
  source: Source,
  beforeIdle?: (end: StreamEnd) => void,
): Promise<StreamEnd> {
  const turn = createTurnWriter(conversationId, answerId)
  const handle = new AbortController()
  const signal = AbortSignal.any([handle.signal, turn.lifetime])
  const over = Promise.withResolvers<void>()
  activeFollows.set(conversationId, { handle, over })
  followsBegun.set(conversationId, (followsBegun.get(conversationId) ?? 0) + 1)

  const end: StreamEnd = { eventCount: 0, finished: false, unconfirmed: false, stopped: false }
  try {
    await readUntilFinished(turn, source, signal, end)
  } catch (error) {
    end.finished = false
    if (!signal.aborted) end.failure = error as Error
  }
  end.stopped = handle.signal.aborted
  if (end.stopped && turn.question()?.unconfirmed) await settleStoppedSend(turn)
  end.unconfirmed = Boolean(turn.question()?.unconfirmed)

  if (activeFollows.get(conversationId)?.handle === handle) activeFollows.delete(conversationId)
  over.resolve()
  if (turn.lifetime.aborted) return end
  beforeIdle?.(end)
  closeTurn(turn, end)
  return end
}

/** Call before a wait; what it gives tells afterwards whether a turn has begun meanwhile, even one that is over. */
export function detectNewTurn(conversationId: string): () => boolean {
  const before = followsBegun.get(conversationId)
  return () => followsBegun.get(conversationId) !== before
}

/** Ends the follow, if there is one, and asks the server to stop. Resolves when the follow is over. */
export async function stopFollowing(conversationId: string): Promise<void> {
  const follow = activeFollows.get(conversationId)
  if (!follow || follow.handle.signal.aborted) return
  patchConversation(conversationId, { stopping: true, stopFailed: false })
  void requestStop(conversationId)
  follow.handle.abort()
  await follow.over.promise
}

/**
 * Whether the server heard the last request to stop. A message that overtook it would be refused, or be stopped in the
 * place of the answer before it.
 */
export const wasStopConfirmed = (conversationId: string) => stopRequests.get(conversationId)
