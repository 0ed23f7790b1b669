// The conversation of each section's assistant, and the section's earlier ones.
import { localStore } from '#base/storage.ts'
import { asList } from '#base/values.ts'

export const SECTION_CHAT_EVENT = 'brivok-section-chat'
export type SectionChatChange = { sectionId: string; cid: string | null }

const MAX_RECENT_CHATS = 30
/** After this time without a message, the next question begins a new conversation. */
export const MAX_IDLE_MS = 4 * 3_600_000

export const sectionChatKey = (sectionId: string) => `brivok.seccion.chat.${sectionId}`
const historyKey = (sectionId: string) => `brivok.seccion.chats.${sectionId}`
const sendTimeKey = (conversationId: string) => `brivok.chat.enviado.${conversationId}`

const announceChange = (detail: SectionChatChange) =>
  window.dispatchEvent(new CustomEvent(SECTION_CHAT_EVENT, { detail }))

/** Returns the section's conversations, most recent first. */
export function sectionChatHistory(sectionId: string): string[] {
  return asList(localStore.getJson(historyKey(sectionId))).filter((id) => typeof id === 'string')
}

/** Puts the conversation first in the section's list. */
export function moveSectionChatToTop(sectionId: string, cid: string) {
  const others = sectionChatHistory(sectionId).filter((id) => id !== cid)
  localStore.setJson(historyKey(sectionId), [cid, ...others].slice(0, MAX_RECENT_CHATS))
}

export function setSectionChat(sectionId: string, cid: string) {
  localStore.set(sectionChatKey(sectionId), cid)
  moveSectionChatToTop(sectionId, cid)
  announceChange({ sectionId, cid })
}

export function clearSectionChat(sectionId: string) {
  localStore.remove(sectionChatKey(sectionId))
  announceChange({ sectionId, cid: null })
}

export const saveSendTime = (conversationId: string) => localStore.set(sendTimeKey(conversationId), String(Date.now()))

/** Returns the section's conversation, however old it is. */
export const readSectionConversationId = (sectionId: string) => localStore.get(sectionChatKey(sectionId)) || undefined

/**
 * Returns the conversation's id unchanged, or null if nothing was sent in it for four hours. The next question then
 * begins a new conversation.
 */
export function currentSectionChat(conversationId: string | undefined): string | null {
  return conversationId && Date.now() - Number(localStore.get(sendTimeKey(conversationId))) < MAX_IDLE_MS
    ? conversationId
    : null
}

export function forgetSectionChats() {
  for (const key of localStore.keys()) {
    if ([sectionChatKey, historyKey, sendTimeKey].some((keyOf) => key.startsWith(keyOf('')))) localStore.remove(key)
  }
}
