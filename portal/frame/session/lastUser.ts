import type { QueryClient } from '@tanstack/react-query'
import { localStore } from '#base/storage.ts'
import { resetChatRuntime } from '#conversations/resetChatRuntime.ts'
import { type FrameUser, LAST_USER_KEY, lastUser } from '#core/lastUser.ts'
import { resetUserData } from '#kit/topbar/sessionChanges.ts'

export const forgetLastUser = () => localStore.remove(LAST_USER_KEY)

/** After a change of client that has been dealt with, so that the new name is not taken for a second one. */
export const forgetLastCompany = () => localStore.setJson(LAST_USER_KEY, { ...lastUser(), org: '' })

/** Hears when another tab signs out, lets another user in or goes to another client. */
export function onChangeInOtherTab(listener: () => void): () => void {
  const listening = new AbortController()
  addEventListener('storage', ({ key }) => key === LAST_USER_KEY && listener(), listening)
  return () => listening.abort()
}

/**
 * What belongs to one user does not pass to the next. A guest who has got an account is the same person under a new
 * name, and a new guest finds the request that the trial page has just left. `previous` is the user on screen, if any:
 * another tab may have noted the new one already.
 */
export function resetForNewUser(cache: QueryClient, next: FrameUser, previous: FrameUser | undefined) {
  localStore.setJson(LAST_USER_KEY, next)
  if (!previous || previous.userKey === next.userKey) return
  resetUserData(cache)
  const claimed = previous.invitado && !next.invitado
  if (!claimed) resetChatRuntime({ of: 'user', keepNewChatDraft: next.invitado })
}
