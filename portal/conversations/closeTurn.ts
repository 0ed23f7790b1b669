// Ends a turn: marks its answer as finished. If the answer is incomplete, adds the mark "stopped" or an error.
import { whenIdle } from '#base/whenIdle.ts'
import { AuthRequired, errorMessage } from '#core/api/errors.ts'
import { queryClient } from '#core/queryClient.ts'
import { meQuery } from '#core/session.ts'
import { bumpAttention } from './attention.ts'
import { getConversation } from './conversationStore.ts'
import { findOpenStep } from './findOpenStep.ts'
import { isOpenUntilNextMessage } from './history.ts'
import { createErrorPart, createUnsentPart } from './messageParts.ts'
import type { ChatMessage, MessagePart } from './messageTypes.ts'
import { refreshDataChangedByAgent } from './refreshDataChangedByAgent.ts'
import { pauseUntilAnswered } from './sendQueue.ts'
import { finishStudio } from './studio.ts'
import type { TurnWriter } from './turnWriter.ts'

/** Thrown if the server rejects a message. `undo` returns the transcript without the message. */
export class RejectedMessage extends Error {
  override name = 'RejectedMessage'
  readonly undo: (messages: ChatMessage[]) => ChatMessage[]

  constructor(cause: Error, undo: RejectedMessage['undo']) {
    super(errorMessage(cause), { cause })
    this.undo = undo
  }
}

export type StreamEnd = {
  /** The number of events received. Titles do not count, since they are not part of the answer. */
  eventCount: number
  finished: boolean
  failure?: Error
  /** The server's error text, if it has rejected the message or is being updated. */
  unsentReason?: string
  /** Whether the server has not confirmed that it has the question. */
  unconfirmed: boolean
  stopped: boolean
}

function closeAnswer(messages: ChatMessage[], answerId: number, finalParts: MessagePart[]): ChatMessage[] {
  return messages.flatMap((message): ChatMessage[] => {
    if (message.id !== answerId || message.role !== 'assistant') return [message]
    const parts = [...message.parts.filter(({ kind }) => kind !== 'running'), ...finalParts]
    return parts.length ? [{ ...message, parts, at: Date.now(), streaming: false }] : []
  })
}

export function closeTurn(turn: TurnWriter, { failure, unsentReason, finished, unconfirmed, stopped }: StreamEnd) {
  turn.flushAll()
  finishStudio(turn.conversationId)
  if (finished) bumpAttention()
  if (finished && findOpenStep(getConversation(turn.conversationId).messages, isOpenUntilNextMessage))
    pauseUntilAnswered(turn.conversationId)
  const finalParts: MessagePart[] = []
  if (unconfirmed) finalParts.push(createUnsentPart(unsentReason))
  else if (failure) finalParts.push(createErrorPart('conexion'))
  else if (stopped) finalParts.push({ kind: 'stopped' })
  turn.update(({ messages, loaded }) => {
    return {
      // If the session has expired, the server continues the answer. Load its result after the sign-in.
      loaded: loaded && !(failure instanceof AuthRequired),
      streaming: false,
      reconnecting: false,
      stopping: false,
      messages:
        failure instanceof RejectedMessage ? failure.undo(messages) : closeAnswer(messages, turn.answerId, finalParts),
    }
  })
  // The frame notices the expired session through this query, and shows the sign-in.
  if ((failure?.cause ?? failure) instanceof AuthRequired) void queryClient.invalidateQueries(meQuery)
  // Refetch later, so that these requests do not delay the end of the answer, which is still being rendered.
  else if (!(failure instanceof RejectedMessage)) whenIdle(refreshDataChangedByAgent)
}
