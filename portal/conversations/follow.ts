// A follow reads one run into the store: through every lost stream, until it is finished, stopped or has failed.
import { apiClient } from '#core/api/apiClient.ts'
import { AuthRequired } from '#core/api/errors.ts'
import { withTimeout } from '#core/api/timing.ts'
import type { ChatStreamEvent } from '#core/chat/streamEvents.ts'
import { resumeChatStream } from '#core/chat/transport.ts'
import { queryClient } from '#core/queryClient.ts'
import { meQuery } from '#core/session.ts'
import { bumpAttention } from './attention.ts'
import { getConversation, patchConversation } from './conversationStore.ts'
import { reasonPart } from './messageParts.ts'
import type { ChatMessage, MessagePart } from './messageTypes.ts'
import { reconnect, UnacceptedMessage } from './reconnect.ts'
import { refreshCache } from './refreshCache.ts'
import { finishStudio } from './studio.ts'
import { createTurnWriter, type TurnWriter } from './turnWriter.ts'

const STOP_PATIENCE_MS = 5000

const activeFollows = new Map<string, AbortController>()
const followsBegun = new Map<string, number>()
const stopRequests = new Map<string, Promise<unknown>>()

/** Thrown by a source whose message the server turned down; the transcript goes back to what `undo` makes of it. */
export class RefusedMessage extends Error {
  override name = 'RefusedMessage'
  readonly undo: (messages: ChatMessage[]) => ChatMessage[]

  constructor(cause: Error, undo: RefusedMessage['undo']) {
    super(cause.message, { cause })
    this.undo = undo
  }
}

export type FollowEnd = {
  /** Events that said something of the turn, which a title does not. */
  counted: number
  finished: boolean
  failure?: Error
  /** The server never showed that it holds the question. */
  unconfirmed: boolean
}

type Source = (signal: AbortSignal) => AsyncIterable<ChatStreamEvent>

async function readUntilFinished(turn: TurnWriter, first: Source, signal: AbortSignal, end: FollowEnd) {
  let source = first(signal)
  do {
    try {
      for await (const event of source) {
        signal.throwIfAborted()
        if (event.type !== 'title' && ++end.counted === 1) turn.confirm()
        if (event.type === 'done') end.finished = true
        turn.apply(event)
      }
    } catch (error) {
      if (error instanceof RefusedMessage) throw error
    }
    signal.throwIfAborted()
    source = resumeChatStream(turn.conversationId, signal)
  } while (!end.finished && (await reconnect(turn, signal)))
  end.finished = true
}

function closeAnswer(messages: ChatMessage[], answerId: number, closing: MessagePart[]): ChatMessage[] {
  return messages.flatMap((message): ChatMessage[] => {
    if (message.id !== answerId || message.role !== 'assistant') return [message]
    const parts = [...message.parts.filter(({ kind }) => kind !== 'running'), ...closing]
    return parts.length ? [{ ...message, parts, at: Date.now(), streaming: false }] : []
  })
}

function closeTurn(turn: TurnWriter, { failure, finished }: FollowEnd) {
  turn.flush()
  finishStudio(turn.conversationId)
  if (finished) bumpAttention()
  turn.update(({ messages, stopping, loaded }) => {
    const closing: MessagePart[] = stopping ? [{ kind: 'stopped' }] : []
    if (failure) closing.unshift(reasonPart(failure instanceof UnacceptedMessage ? 'no_llego' : 'conexion'))
    return {
      // The run goes on without a session: what became of it is read after the sign-in.
      loaded: loaded && !(failure instanceof AuthRequired),
      streaming: false,
      reconnecting: false,
      stopping: false,
      messages:
        failure instanceof RefusedMessage ? failure.undo(messages) : closeAnswer(messages, turn.answerId, closing),
    }
  })
  // The frame learns of a lost session from this query, and leads to the sign-in.
  if ((failure?.cause ?? failure) instanceof AuthRequired) void queryClient.invalidateQueries(meQuery)
  else if (!(failure instanceof RefusedMessage)) {
    refreshCache()
  }
}

/**
 * Never rejects, and always leaves the conversation idle. `beforeIdle` runs while it is still busy, which is the last
 * moment to keep a queued message from going out.
 */
export async function readChatStream(
  conversationId: string,
  answerId: number,
  source: Source,
  beforeIdle?: (end: FollowEnd) => void,
): Promise<FollowEnd> {
  const turn = createTurnWriter(conversationId, answerId)
  const handle = new AbortController()
  const signal = AbortSignal.any([handle.signal, turn.life])
  activeFollows.set(conversationId, handle)
  followsBegun.set(conversationId, (followsBegun.get(conversationId) ?? 0) + 1)

  const end: FollowEnd = { counted: 0, finished: false, unconfirmed: false }
  try {
    await readUntilFinished(turn, source, signal, end)
  } catch (error) {
    end.finished = false
    if (!signal.aborted) end.failure = error as Error
  }
  end.unconfirmed = Boolean(turn.question()?.unconfirmed)

  if (activeFollows.get(conversationId) === handle) activeFollows.delete(conversationId)
  if (turn.life.aborted) return end
  beforeIdle?.(end)
  closeTurn(turn, end)
  return end
}

/** Call before a wait; what it gives tells afterwards whether a turn has begun meanwhile, even one that is over. */
export function watchForTurn(conversationId: string): () => boolean {
  const before = followsBegun.get(conversationId)
  return () => followsBegun.get(conversationId) !== before
}

export function stopReply(conversationId: string) {
  if (!getConversation(conversationId).streaming) return
  patchConversation(conversationId, { stopping: true })
  const request = withTimeout(() => apiClient.stopConversation(conversationId), null, STOP_PATIENCE_MS)
  stopRequests.set(
    conversationId,
    request.catch(() => {}),
  )
  activeFollows.get(conversationId)?.abort()
}

/** A message that overtook the stop request would be refused, or be stopped in the place of the answer before it. */
export const stopAnswered = (conversationId: string) => stopRequests.get(conversationId)
