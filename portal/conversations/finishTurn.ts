// Ends a turn: marks the answer as finished. If the answer is incomplete, adds an error or the note that the user
// stopped it.
import { runWhenIdle } from '#base/runWhenIdle.ts'
import { AuthRequired, errorMessage } from '#core/api/errors.ts'
import { queryClient } from '#core/queryClient.ts'
import { meQuery } from '#core/session.ts'
import { bumpAttention } from './attention.ts'
import { getConversation } from './conversationStore.ts'
import { findUnansweredStep } from './findUnansweredStep.ts'
import { isShownAboveComposer } from './history.ts'
import { createErrorPart, createUnsentErrorPart } from './messageParts.ts'
import type { ChatMessage, MessagePart } from './messageTypes.ts'
import { refreshDataChangedByAgent } from './refreshDataChangedByAgent.ts'
import { pauseQueueUntilAnswered } from './sendQueue.ts'
import { finishStudio } from './studio.ts'
import type { TurnWriter } from './turnWriter.ts'

/** Thrown if a message is rejected. `undo` returns the transcript without the message. */
export class RejectedMessage extends Error {
  override name = 'RejectedMessage'
  readonly undo: (messages: ChatMessage[]) => ChatMessage[]

  constructor(cause: Error, undo: RejectedMessage['undo']) {
    super(errorMessage(cause), { cause })
    this.undo = undo
  }
}

export type StreamEnd = {
  /** The number of events received. Does not include new titles, since they are not part of the answer. */
  eventCount: number
  finished: boolean
  failure?: Error
  /** The server's error text, if the server has rejected the message or is temporarily unavailable. */
  unsentReason?: string
  /** True if the server has never confirmed that it received the question. */
  unconfirmed: boolean
  stopped: boolean
}

function finishAnswer(messages: ChatMessage[], answerId: number, finalParts: MessagePart[]): ChatMessage[] {
  return messages.flatMap((message): ChatMessage[] => {
    if (message.id !== answerId || message.role !== 'assistant') return [message]
    const parts = [...message.parts.filter(({ kind }) => kind !== 'running'), ...finalParts]
    return parts.length ? [{ ...message, parts, at: Date.now(), streaming: false }] : []
  })
}

export function finishTurn(turn: TurnWriter, { failure, unsentReason, finished, unconfirmed, stopped }: StreamEnd) {
  turn.flushAll()
  finishStudio(turn.conversationId)
  if (finished) bumpAttention()
  if (finished && findUnansweredStep(getConversation(turn.conversationId).messages, isShownAboveComposer))
    pauseQueueUntilAnswered(turn.conversationId)
  const finalParts: MessagePart[] = []
  if (unconfirmed) finalParts.push(createUnsentErrorPart(unsentReason))
  else if (failure) finalParts.push(createErrorPart('conexion'))
  else if (stopped) finalParts.push({ kind: 'stopped' })
  turn.update(({ messages, loaded }) => {
    return {
      // If the session has expired, the server continues the answer. So load the conversation again after the sign-in.
      loaded: loaded && !(failure instanceof AuthRequired),
      streaming: false,
      reconnecting: false,
      stopping: false,
      messages:
        failure instanceof RejectedMessage ? failure.undo(messages) : finishAnswer(messages, turn.answerId, finalParts),
    }
  })
  // Refetch the user. If the session has expired, the app then shows the sign-in screen.
  if ((failure?.cause ?? failure) instanceof AuthRequired) void queryClient.invalidateQueries(meQuery)
  // Refetch later, so that these requests do not delay the end of the answer, which is still being rendered.
  else if (!(failure instanceof RejectedMessage)) runWhenIdle(refreshDataChangedByAgent)
}
