import type { QueryClient } from '@tanstack/react-query'
import { holdUntil } from '#conversations/holdUntil.ts'
import { loadConversation } from '#conversations/loading.ts'
import type { Sender, SendOptions } from '#conversations/messageTypes.ts'
import {
  clearSectionChat,
  currentSectionChat,
  readSectionConversationId,
  setSectionChat,
} from '#conversations/sectionChats.ts'
import { sendMessage } from '#conversations/sending.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { hasStatus } from '#core/api/errors.ts'
import { asAction } from '#core/api/write.ts'
import { conversationsQuery } from '#core/queries.ts'
import { getSectionContext } from '#kit/sections/sectionContext.ts'

export type AssistedScreen = {
  /** Names the screen's conversation, its draft and its queue. */
  storageKey: string
  /** Under which the screen describes what it shows. */
  contextKey: string
  titulo: string
}

export const draftIdOf = (storageKey: string) => `seccion:${storageKey}`

/** With what the screen shows at this moment. */
export const senderOf = ({ storageKey, contextKey, titulo }: AssistedScreen): Sender => ({
  seccion: titulo,
  contexto: getSectionContext(contextKey).contexto,
  draftId: draftIdOf(storageKey),
})

/** An outage says nothing about a conversation, and must not cost the user the thread. */
export const isGone = (error: unknown) => hasStatus(error, 404, 403)

export function giveUp(storageKey: string, cid: string) {
  if (readSectionConversationId(storageKey) === cid) clearSectionChat(storageKey)
}

async function conversationFor(storageKey: string, cache: QueryClient): Promise<string> {
  const current = currentSectionChat(storageKey)
  try {
    if (current) return await loadConversation(current).then(() => current)
  } catch (error) {
    if (!isGone(error)) throw error
  }
  const { id } = await asAction(() => apiClient.createConversation())
  setSectionChat(storageKey, id)
  void cache.invalidateQueries(conversationsQuery)
  return id
}

export type ScreenMessage = { text: string } & SendOptions

/**
 * Sends to the screen's conversation, or to a new one, and resolves when the answer has ended. Rejects, with nothing
 * sent, when no conversation can be had.
 */
export async function sendFromScreen(
  screen: AssistedScreen,
  { text, ...options }: ScreenMessage,
  cache: QueryClient,
  onSent: (cid: string) => void,
) {
  const sender = senderOf(screen)
  const cid = await holdUntil(conversationFor(screen.storageKey, cache), text, sender.draftId)
  onSent(cid)
  const outcome = await sendMessage(cid, text, { ...sender, ...options })
  void cache.invalidateQueries(conversationsQuery)
  // Deleted on another device, it would refuse every further message too.
  if (outcome.status === 'refused')
    apiClient.history(cid).catch((error) => isGone(error) && giveUp(screen.storageKey, cid))
  return outcome
}
