import type { QueryClient } from '@tanstack/react-query'
import { acquireLock } from '#base/acquireLock.ts'
import { localStore, sessionStore } from '#base/storage.ts'
import { resetChat } from '#conversations/resetChat.ts'
import { stopRunningWrites } from '#core/api/companySwitch.ts'
import type { CurrentUser } from '#core/api/sessionRecords.ts'
import { desktopBridge } from '#core/desktopBridge.ts'
import { type FrameUser, LAST_USER_KEY, lastUser, onUserChangeInOtherTab, UNNAMED_USER } from '#core/lastUser.ts'
import { resetCachedData } from '#kit/topbar/sessionChanges.ts'

const CLAIM_KEY = 'brivok.claiming-trial'

/** Call this when a guest leaves for Google's page to create an account. */
export const keepGuestTexts = () => sessionStore.set(CLAIM_KEY, '1')

/**
 * Removes the user who has signed out. Call this after their texts were removed. Chromium only marks removed values as
 * deleted, so everything that the user has typed would remain readable in its files. The desktop program can erase them
 * by clearing the storage, and the settings are then restored. In a browser, a page cannot do this.
 */
export async function forgetLastUser() {
  stopRunningWrites()
  localStore.remove(LAST_USER_KEY)
  const forgetUser = desktopBridge()?.forgetUser
  if (!forgetUser) return
  // Another window must not read the settings while the storage is empty: it would restore nothing.
  const releaseLock = await acquireLock('storage')
  const settings = localStore.keys().map((key) => [key, localStore.get(key) ?? ''] as const)
  await forgetUser().catch(() => {})
  for (const [key, value] of settings) localStore.set(key, value)
  releaseLock()
}

/**
 * Call this after a switch to another client. If the old client's name were still stored, the new name would look like
 * another switch.
 */
export const forgetLastCompany = () => localStore.setJson(LAST_USER_KEY, { ...lastUser(), org: '' })

let stopWatchingOtherTabs = () => {}

/**
 * Keeps the chat after a lost session, since the same user may sign in again. Clears it when another tab signs out or
 * signs in a different user. Otherwise that user could return to the chat in this tab with the back button.
 */
export function keepChatForLastUser() {
  const user = lastUser()
  stopWatchingOtherTabs()
  stopWatchingOtherTabs = onUserChangeInOtherTab(() => {
    const next = lastUser()
    if (!user || next?.userKey === user.userKey) return
    stopWatchingOtherTabs()
    resetChat({ kind: 'user', keepNewChatDraft: next?.invitado })
  })
}

/**
 * Returns the key of the signed-in user. If the record has no user name, returns the key of the user on screen, unless
 * another tab has signed in a different user.
 */
export function userKeyOf({ username }: CurrentUser, userOnScreen: FrameUser | undefined): string {
  return (
    username || (userOnScreen && userOnScreen.userKey === lastUser()?.userKey ? userOnScreen.userKey : UNNAMED_USER)
  )
}

/**
 * Clears the data of the previous user, except for the chat of a guest who has just created an account. Pass the user
 * on screen, if there is one, because another tab may already have stored the new user.
 */
export function clearPreviousUserData(cache: QueryClient, next: FrameUser, userOnScreen: FrameUser | undefined) {
  stopWatchingOtherTabs()
  const previous = userOnScreen ?? lastUser()
  // If the guest was not on screen, somebody else may have signed in after the trial has expired.
  const isKnownGuest = userOnScreen || sessionStore.get(CLAIM_KEY)
  sessionStore.remove(CLAIM_KEY)
  localStore.setJson(LAST_USER_KEY, next)
  // All users without a name have the same key, so a stored user with this key may be a different person.
  const isSameUser = previous?.userKey === next.userKey && Boolean(userOnScreen || next.userKey !== UNNAMED_USER)
  if (!previous || isSameUser) return
  resetCachedData(cache)
  const claimed = isKnownGuest && previous.invitado && !next.invitado
  // A new guest keeps the request from the link to the trial page, which is already in the draft of the new chat.
  if (!claimed) resetChat({ kind: 'user', keepNewChatDraft: next.invitado })
}
