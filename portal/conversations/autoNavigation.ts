// The sections that a conversation has already opened by itself in this tab.
import { sessionStore } from '#base/storage.ts'
import { createStore } from '#base/store.ts'
import { asList } from '#base/values.ts'

const KEY = 'brivok.seccion.autonav'
const marks = new Set(asList(sessionStore.getJson(KEY)).filter((mark) => typeof mark === 'string'))

/** The section that is being opened, until its page is drawn: the answer may end on the way. */
export const openingSection = createStore<string | undefined>(undefined)

export const wasAutoNavigated = (conversationId: string, sectionId: string) =>
  marks.has(`${conversationId}:${sectionId}`)

export function markAutoNavigated(conversationId: string, sectionId: string) {
  marks.add(`${conversationId}:${sectionId}`)
  sessionStore.setJson(KEY, [...marks])
}
