// However a follow ends, its answer is left in a final state that says how.
import { whenIdle } from '#base/whenIdle.ts'
import { AuthRequired, errorMessage } from '#core/api/errors.ts'
import { queryClient } from '#core/queryClient.ts'
import { meQuery } from '#core/session.ts'
import { bumpAttention } from './attention.ts'
import { reasonPart } from './messageParts.ts'
import type { ChatMessage, MessagePart } from './messageTypes.ts'
import { refreshCache } from './refreshCache.ts'
import { finishStudio } from './studio.ts'
import type { TurnWriter } from './turnWriter.ts'

/** Thrown by a source whose message the server turned down; the transcript goes back to what `undo` makes of it. */
export class RejectedMessage extends Error {
  override name = 'RejectedMessage'
  readonly undo: (messages: ChatMessage[]) => ChatMessage[]

  constructor(cause: Error, undo: RejectedMessage['undo']) {
    super(errorMessage(cause), { cause })
    this.undo = undo
  }
}

export type StreamEnd = {
  /** Events that said something of the turn, which a title does not. */
  eventCount: number
  finished: boolean
  failure?: Error
  /** The server never showed that it holds the question. */
  unconfirmed: boolean
  stopped: boolean
}

function closeAnswer(messages: ChatMessage[], answerId: number, closing: MessagePart[]): ChatMessage[] {
  return messages.flatMap((message): ChatMessage[] => {
    if (message.id !== answerId || message.role !== 'assistant') return [message]
    const parts = [...message.parts.filter(({ kind }) => kind !== 'running'), ...closing]
    return parts.length ? [{ ...message, parts, at: Date.now(), streaming: false }] : []
  })
}

export function closeTurn(turn: TurnWriter, { failure, finished, unconfirmed, stopped }: StreamEnd) {
  turn.showAll()
  finishStudio(turn.conversationId)
  if (finished) bumpAttention()
  const closing: MessagePart[] = []
  if (unconfirmed || failure) closing.push(reasonPart(unconfirmed ? 'no_llego' : 'conexion'))
  else if (stopped) closing.push({ kind: 'stopped' })
  turn.update(({ messages, loaded }) => {
    return {
      // The run goes on without a session: what became of it is read after the sign-in.
      loaded: loaded && !(failure instanceof AuthRequired),
      streaming: false,
      reconnecting: false,
      stopping: false,
      messages:
        failure instanceof RejectedMessage ? failure.undo(messages) : closeAnswer(messages, turn.answerId, closing),
    }
  })
  // The frame learns of a lost session from this query, and leads to the sign-in.
  if ((failure?.cause ?? failure) instanceof AuthRequired) void queryClient.invalidateQueries(meQuery)
  // The last words are still being written on the screen, which these requests must not hold up.
  else if (!(failure instanceof RejectedMessage)) whenIdle(refreshCache)
}
