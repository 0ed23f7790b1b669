// The conversations with the assistant of each section: the current conversation and the earlier ones.
import { localStore } from '#base/storage.ts'
import { asList } from '#base/values.ts'

export const SECTION_CHAT_EVENT = 'brivok-section-chat'
export type SectionChatChange = { sectionId: string; cid: string | null }

const MAX_RECENT_CHATS = 30
/** If no message was sent for this time, the next question begins a new conversation. */
export const MAX_IDLE_MS = 4 * 3_600_000

export const sectionChatKey = (sectionId: string) => `brivok.seccion.chat.${sectionId}`
const sectionChatHistoryKey = (sectionId: string) => `brivok.seccion.chats.${sectionId}`
const sendTimeKey = (conversationId: string) => `brivok.chat.enviado.${conversationId}`

const announceSectionChatChange = (detail: SectionChatChange) =>
  window.dispatchEvent(new CustomEvent(SECTION_CHAT_EVENT, { detail }))

/** Returns the section's conversations, most recent first. */
export function sectionChatHistory(sectionId: string): string[] {
  return asList(localStore.getJson(sectionChatHistoryKey(sectionId))).filter((id) => typeof id === 'string')
}

/** Puts the conversation first in the section's list. */
export function moveSectionChatToTop(sectionId: string, cid: string) {
  const others = sectionChatHistory(sectionId).filter((id) => id !== cid)
  localStore.setJson(sectionChatHistoryKey(sectionId), [cid, ...others].slice(0, MAX_RECENT_CHATS))
}

export function setSectionChat(sectionId: string, cid: string) {
  localStore.set(sectionChatKey(sectionId), cid)
  moveSectionChatToTop(sectionId, cid)
  announceSectionChatChange({ sectionId, cid })
}

export function clearSectionChat(sectionId: string) {
  localStore.remove(sectionChatKey(sectionId))
  announceSectionChatChange({ sectionId, cid: null })
}

export const saveSendTime = (conversationId: string) => localStore.set(sendTimeKey(conversationId), String(Date.now()))

/** Returns the section's conversation, even if it has not been used for a long time. */
export const readSectionConversationId = (sectionId: string) => localStore.get(sectionChatKey(sectionId)) || undefined

/**
 * Returns the conversation's id, or null if no message was sent in the conversation for four hours. In that case, the
 * next question begins a new conversation.
 */
export function currentSectionChat(conversationId: string | undefined): string | null {
  return conversationId && Date.now() - Number(localStore.get(sendTimeKey(conversationId))) < MAX_IDLE_MS
    ? conversationId
    : null
}

export function forgetSectionChats() {
  for (const key of localStore.keys()) {
    if ([sectionChatKey, sectionChatHistoryKey, sendTimeKey].some((keyOf) => key.startsWith(keyOf(''))))
      localStore.remove(key)
  }
}
