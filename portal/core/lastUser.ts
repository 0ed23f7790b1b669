import { localStore } from '#base/storage.ts'
import { asRecord, asText } from '#base/values.ts'

export const LAST_USER_KEY = 'brivok.last-user'
/** The `userKey` of every user whose session record has no user name. */
export const UNNAMED_USER = 'default'

/** The user for whom the sidebar and the screens are rendered. */
export type FrameUser = { userKey: string; org: string; invitado: boolean }

/** Returns the user whose drafts this browser has. Undefined after a sign-out. */
export function lastUser(): FrameUser | undefined {
  const { userKey, org, invitado } = asRecord(localStore.getJson(LAST_USER_KEY))
  return userKey ? { userKey: asText(userKey), org: asText(org), invitado: invitado === true } : undefined
}

/**
 * Calls `listener` when another tab signs out, signs in another user or switches to another client. Also calls it when
 * the back button shows this page again from the browser's memory, where the page received no events.
 */
export function onUserChangeInOtherTab(listener: () => void): () => void {
  const listening = new AbortController()
  addEventListener('storage', ({ key }) => key === LAST_USER_KEY && listener(), listening)
  addEventListener('pageshow', ({ persisted }) => persisted && listener(), listening)
  return () => listening.abort()
}
