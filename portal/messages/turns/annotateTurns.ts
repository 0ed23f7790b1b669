import { isUnconfirmed } from '#conversations/messageParts.ts'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { connectionRequestIdOf, successfulSteps } from '../results/toolResult.ts'

type AnnotatedTurn = {
  message: ChatMessage
  /** Whether this is the last user message, or an answer that ends the conversation. */
  last: boolean
  answer?: string
  hideRequests: string
  fromEnd?: number
  /** Set for the error under an unsent message: the id of that message. */
  unsentId?: number
}

/**
 * Returns each message with what its component needs to know about the surrounding messages. These facts are plain
 * values, so that a memoized component can compare them.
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
