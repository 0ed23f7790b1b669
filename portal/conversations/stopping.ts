import { ignoreDoubleClick } from '#base/clicks.ts'
import { abortableDelay } from '#core/api/timing.ts'
import { fetchNewestPage } from '#core/chat/fetchHistory.ts'
import { getConversation, removalSignal, updateConversation } from './conversationStore.ts'
import { requestStop, stopFollowing, wasStopConfirmed } from './follow.ts'
import { refreshConversation } from './loading.ts'
import { createErrorPart } from './messageParts.ts'
import type { ChatMessage, UnconfirmedMessage } from './messageTypes.ts'
import { findSentRow } from './unsent.ts'

/** Replaces the mark "stopped" by a connection error. Only the page has stopped listening; the agent may continue. */
function replaceStopMarkWithError(message: ChatMessage): ChatMessage {
  if (message.role !== 'assistant' || message.parts.at(-1)?.kind !== 'stopped') return message
  return { ...message, parts: message.parts.with(-1, createErrorPart('conexion')) }
}

/** The waits before each check whether a stopped message has arrived late. */
const RECHECK_DELAYS_MS = [5000, 15_000]

/**
 * Stops a message that reaches the server after its request to stop, as can happen on a slow connection. The agent
 * would otherwise work on it unnoticed.
 */
export async function stopLateMessage(id: string, question: UnconfirmedMessage) {
  const lifetime = removalSignal(id)
  for (const wait of RECHECK_DELAYS_MS) {
    await abortableDelay(wait, lifetime)
    if (getConversation(id).streaming) return
    const page = await fetchNewestPage(id, lifetime)
    if (!findSentRow(question, page.messages)) continue
    if (page.en_curso) await requestStop(id)
    return refreshConversation(id)
  }
}

/**
 * Ends the answer on screen at once. If the server does not confirm the stop, shows that and follows the answer again.
 */
export async function stopReply(id: string) {
  ignoreDoubleClick()
  const { streaming, stopping, messages } = getConversation(id)
  if (!streaming || stopping) return
  const lifetime = removalSignal(id)
  const answerId = messages.at(-1)?.id
  await stopFollowing(id)
  const isConfirmed = await wasStopConfirmed(id)
  if (isConfirmed || lifetime.aborted) return
  updateConversation(id, (state) => ({
    ...state,
    stopFailed: true,
    messages: state.messages.map((message) => (message.id === answerId ? replaceStopMarkWithError(message) : message)),
  }))
  // Ignore the error: `refreshConversation` rejects only if nothing has been loaded yet, and then the screen shows its
  // own error.
  await refreshConversation(id).catch(() => {})
}
