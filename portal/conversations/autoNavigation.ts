// The sections that a conversation has already opened automatically in this tab.
import { sessionStore } from '#base/storage.ts'
import { createStore } from '#base/store.ts'
import { asList } from '#base/values.ts'

const KEY = 'brivok.seccion.autonav'
const marks = new Set(asList(sessionStore.getJson(KEY)).filter((mark) => typeof mark === 'string'))

/**
 * The id of the section that is opening automatically. Its assistant then shows the agent's work, even if the answer
 * ends before the page is rendered.
 */
export const openingSection = createStore<string | undefined>(undefined)

export const wasAutoNavigated = (conversationId: string, sectionId: string) =>
  marks.has(`${conversationId}:${sectionId}`)

export function markAutoNavigated(conversationId: string, sectionId: string) {
  marks.add(`${conversationId}:${sectionId}`)
  sessionStore.setJson(KEY, [...marks])
}
