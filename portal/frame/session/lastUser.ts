import type { QueryClient } from '@tanstack/react-query'
import { localStore } from '#base/storage.ts'
import { asRecord, asText } from '#base/values.ts'
import { emptyChatRuntime } from '#conversations/emptyChatRuntime.ts'
import { resetUserData } from '#kit/topbar/sessionChanges.ts'

const KEY = 'brivok.last-user'

/** Who the frame is drawn for. */
export type FrameUser = { userKey: string; org: string; invitado: boolean }

/** Whose drafts this browser holds; nobody's after a sign-out. */
export function lastUser(): FrameUser | undefined {
  const { userKey, org, invitado } = asRecord(localStore.getJson(KEY))
  return userKey ? { userKey: asText(userKey), org: asText(org), invitado: invitado === true } : undefined
}

export const forgetLastUser = () => localStore.remove(KEY)

/** After a change of client that has been dealt with, so that the new name is not taken for a second one. */
export const forgetLastCompany = () => localStore.setJson(KEY, { ...lastUser(), org: '' })

/** Hears when another tab signs out, lets another user in or goes to another client. */
export function onChangeInOtherTab(listener: () => void): () => void {
  const listening = new AbortController()
  addEventListener('storage', ({ key }) => key === KEY && listener(), listening)
  return () => listening.abort()
}

/**
 * What belongs to one user does not pass to the next. A guest who has got an account is the same person under a new
 * name, and a new guest finds the request that the trial page has just left. `previous` is the user on screen, if any:
 * another tab may have noted the new one already.
 */
export function handOver(cache: QueryClient, next: FrameUser, previous: FrameUser | undefined) {
  localStore.setJson(KEY, next)
  if (!previous || previous.userKey === next.userKey) return
  resetUserData(cache)
  const claimed = previous.invitado && !next.invitado
  if (!claimed) emptyChatRuntime({ of: 'user', keepNewChatDraft: next.invitado })
}
