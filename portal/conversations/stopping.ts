import { ignoreDoubleClick } from '#base/clicks.ts'
import { abortableDelay } from '#core/api/timing.ts'
import { fetchNewestHistoryPage } from '#core/chat/fetchHistory.ts'
import { conversationRemovalSignal, getConversation, updateConversation } from './conversationStore.ts'
import { abortCurrentAnswer, requestStop, waitForStopConfirmation } from './follow.ts'
import { refreshConversation } from './loading.ts'
import { createErrorPart } from './messageParts.ts'
import type { ChatMessage, UnconfirmedMessage } from './messageTypes.ts'
import { findSentRow } from './unsent.ts'

/**
 * Replaces the note that the user stopped the answer with a connection error. Used if the server has not confirmed the
 * stop, so that the agent may still be working.
 */
function replaceStopMarkWithError(message: ChatMessage): ChatMessage {
  if (message.role !== 'assistant' || message.parts.at(-1)?.kind !== 'stopped') return message
  return { ...message, parts: message.parts.with(-1, createErrorPart('conexion')) }
}

/** The delays before checking whether the server has received a message that the user had stopped. */
const RECHECK_DELAYS_MS = [5000, 15_000]

/**
 * On a slow connection, a message can reach the server after the request to stop it. Checks for such a message and
 * stops it, since the agent would otherwise answer it unnoticed.
 */
export async function stopLateMessage(id: string, question: UnconfirmedMessage) {
  const lifetime = conversationRemovalSignal(id)
  for (const wait of RECHECK_DELAYS_MS) {
    await abortableDelay(wait, lifetime)
    if (getConversation(id).streaming) return
    const page = await fetchNewestHistoryPage(id, lifetime)
    if (!findSentRow(question, page.messages)) continue
    if (page.en_curso) await requestStop(id)
    return refreshConversation(id)
  }
}

/**
 * Stops the answer on screen at once. If the server does not confirm the stop, shows an error and continues to receive
 * the answer.
 */
export async function stopReply(id: string) {
  ignoreDoubleClick()
  const { streaming, stopping, messages } = getConversation(id)
  if (!streaming || stopping) return
  const lifetime = conversationRemovalSignal(id)
  const answerId = messages.at(-1)?.id
  await abortCurrentAnswer(id)
  const isConfirmed = await waitForStopConfirmation(id)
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
