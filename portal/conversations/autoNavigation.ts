// The new sections that this tab has already opened automatically, or has left closed because the user was writing. Each
// is stored with the conversation that created it.
import { sessionStore } from '#base/storage.ts'
import { createStore } from '#base/store.ts'
import { asList } from '#base/values.ts'

const KEY = 'brivok.seccion.autonav'
const handledSections = new Set(asList(sessionStore.getJson(KEY)).filter((mark) => typeof mark === 'string'))

/**
 * The id of the section that is about to open because the agent has created it. The section's assistant shows the
 * agent's answer, even if the answer has already ended.
 */
export const openingSectionId = createStore<string | undefined>(undefined)

export const wasAutoNavigated = (conversationId: string, sectionId: string) =>
  handledSections.has(`${conversationId}:${sectionId}`)

export function markAutoNavigated(conversationId: string, sectionId: string) {
  handledSections.add(`${conversationId}:${sectionId}`)
  sessionStore.setJson(KEY, [...handledSections])
}
