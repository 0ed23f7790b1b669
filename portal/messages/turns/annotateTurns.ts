import { isUnconfirmed } from '#conversations/messageParts.ts'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { connectionRequestIdOf, successfulSteps } from '../results/toolResult.ts'

type AnnotatedTurn = {
  message: ChatMessage
  /** For a message of the user: whether it is the user's last message. For an answer: whether no message follows it. */
  last: boolean
  /** The text of the user's message right after this answer. */
  answer?: string
  /** The ids of the connection requests that a later answer shows, joined by commas. This answer does not show them. */
  hideRequests: string
  /** How many messages of the user follow this answer. Undefined for an answer before the user's first message. */
  fromEnd?: number
  /** The id of the unsent message, if this message is the error shown below it. */
  unsentId?: number
}

/**
 * Adds to each message what its component must know about the other messages. Adds only numbers, texts and booleans, so
 * that a memoized component re-renders only if one of them has changed.
 */
export function annotateTurns(messages: ChatMessage[]): AnnotatedTurn[] {
  const firstQuestion = messages.findIndex(({ role }) => role === 'user')
  const laterRequestIds = new Set<string>()
  const annotated: AnnotatedTurn[] = []
  let questionsAfter = 0
  for (const [index, message] of [...messages.entries()].reverse()) {
    if (message.role === 'user') {
      annotated.push({ message, last: questionsAfter === 0, hideRequests: '' })
      questionsAfter += 1
      continue
    }
    const ids = successfulSteps(message.parts).flatMap((step) => connectionRequestIdOf(step) ?? [])
    const [previous, next] = [messages[index - 1], messages[index + 1]]
    annotated.push({
      message,
      last: !next,
      answer: next?.role === 'user' ? next.text : undefined,
      hideRequests: ids.filter((id) => laterRequestIds.has(id)).join(','),
      fromEnd: firstQuestion >= 0 && index > firstQuestion ? questionsAfter : undefined,
      unsentId: previous && isUnconfirmed(previous) && !message.streaming ? previous.id : undefined,
    })
    for (const id of ids) laterRequestIds.add(id)
  }
  return annotated.reverse()
}
