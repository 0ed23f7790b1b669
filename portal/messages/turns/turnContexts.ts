import { isUnconfirmed } from '#conversations/messageParts.ts'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { requestIdOf, successfulSteps } from '../results/toolResult.ts'

type TurnContext = {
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
 * Returns what each turn needs to know about those after it. Contains only plain values, which a memoised component can
 * compare.
 */
export function turnContexts(messages: ChatMessage[]): TurnContext[] {
  const firstRequest = messages.findIndex(({ role }) => role === 'user')
  const laterIds = new Set<string>()
  const contexts: TurnContext[] = []
  let requestsAfter = 0
  for (const [index, message] of [...messages.entries()].reverse()) {
    if (message.role === 'user') {
      contexts.push({ message, last: requestsAfter === 0, hideRequests: '' })
      requestsAfter += 1
      continue
    }
    const ids = successfulSteps(message.parts).flatMap((step) => requestIdOf(step) ?? [])
    const [previous, next] = [messages[index - 1], messages[index + 1]]
    contexts.push({
      message,
      last: !next,
      answer: next?.role === 'user' ? next.text : undefined,
      hideRequests: ids.filter((id) => laterIds.has(id)).join(','),
      fromEnd: firstRequest >= 0 && index > firstRequest ? requestsAfter : undefined,
      unsentId: previous && isUnconfirmed(previous) && !message.streaming ? previous.id : undefined,
    })
    for (const id of ids) laterIds.add(id)
  }
  return contexts.reverse()
}
