import type { QueryClient } from '@tanstack/react-query'
import { localStore } from '#base/storage.ts'
import { resetChatRuntime } from '#conversations/resetChatRuntime.ts'
import type { CurrentUser } from '#core/api/sessionRecords.ts'
import { type FrameUser, LAST_USER_KEY, lastUser, UNNAMED_USER } from '#core/lastUser.ts'
import { resetCachedData } from '#kit/topbar/sessionChanges.ts'

export const forgetLastUser = () => localStore.remove(LAST_USER_KEY)

/** Call this after a switch to another client, so that the new name does not count as a second switch. */
export const forgetLastCompany = () => localStore.setJson(LAST_USER_KEY, { ...lastUser(), org: '' })

/** Calls `listener` when another tab signs out, signs in another user or switches to another client. */
export function onUserChangeInOtherTab(listener: () => void): () => void {
  const listening = new AbortController()
  addEventListener('storage', ({ key }) => key === LAST_USER_KEY && listener(), listening)
  return () => listening.abort()
}

/**
 * Returns the key of the signed-in user. A record without a user name belongs to the user on screen, unless another tab
 * has signed in somebody else.
 */
export function userKeyOf({ username }: CurrentUser, shown: FrameUser | undefined): string {
  return username || (shown && shown.userKey === lastUser()?.userKey ? shown.userKey : UNNAMED_USER)
}

/**
 * Clears the data of the previous user. A guest who has created an account is the same person under a new name and
 * keeps the chat. A new guest keeps the request that was typed on the trial page. `shown` is the user on screen, if any,
 * because another tab may already have stored the new one.
 */
export function clearPreviousUserData(cache: QueryClient, next: FrameUser, shown: FrameUser | undefined) {
  const previous = shown ?? lastUser()
  localStore.setJson(LAST_USER_KEY, next)
  // Two users without a name have the same key, so the stored one may be somebody else.
  const isSameUser = previous?.userKey === next.userKey && Boolean(shown || next.userKey !== UNNAMED_USER)
  if (!previous || isSameUser) return
  resetCachedData(cache)
  const claimed = previous.invitado && !next.invitado
  if (!claimed) resetChatRuntime({ kind: 'user', keepNewChatDraft: next.invitado })
}
