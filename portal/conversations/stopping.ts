import { getConversation, lifeOf, updateConversation } from './conversationStore.ts'
import { endFollow, stopAnswered } from './follow.ts'
import { refreshConversation } from './loading.ts'
import { reasonPart } from './messageParts.ts'
import type { ChatMessage } from './messageTypes.ts'

/** The page has stopped listening, which is not to say that the agent has stopped. */
function withoutStopMark(message: ChatMessage): ChatMessage {
  if (message.role !== 'assistant' || message.parts.at(-1)?.kind !== 'stopped') return message
  return { ...message, parts: message.parts.with(-1, reasonPart('conexion')) }
}

/** Ends the answer on screen at once. When the server does not confirm the stop, says so and follows it again. */
export async function stopReply(id: string) {
  const { streaming, stopping, messages } = getConversation(id)
  if (!streaming || stopping) return
  const life = lifeOf(id)
  const answerId = messages.at(-1)?.id
  await endFollow(id)
  if ((await stopAnswered(id)) || life.aborted) return
  updateConversation(id, (state) => ({
    ...state,
    stopFailed: true,
    messages: state.messages.map((message) => (message.id === answerId ? withoutStopMark(message) : message)),
  }))
  // Only a first load rejects, and the screen tells of that.
  await refreshConversation(id).catch(() => {})
}
