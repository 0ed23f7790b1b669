// The page to which a visitor returns after signing in. It is in session storage, which survives the visit to an
// external sign-in provider and belongs to one tab only.
import { sessionStore } from '#base/storage.ts'
import { SIGN_IN_LIMIT_MS } from './programs/signInRequest.ts'

export const WHATSAPP_RETURN_KEY = 'brivok.whatsapp-return'
const DESKTOP_RETURN_KEY = 'brivok.desktop-return'
const NEXT_KEY = 'brivok.next'
const savedAtKey = (key: string) => `${key}-at`

function savePath(key: string, path: string) {
  sessionStore.set(key, path)
  sessionStore.set(savedAtKey(key), String(Date.now()))
}

function removePath(key: string) {
  sessionStore.remove(key)
  sessionStore.remove(savedAtKey(key))
}

function loadPath(key: string, prefix: string): string | undefined {
  const path = sessionStore.get(key)
  const savedAt = Number(sessionStore.get(savedAtKey(key)) ?? Date.now())
  // After this limit the program no longer waits for its sign-in.
  return path?.startsWith(prefix) && Date.now() - savedAt <= SIGN_IN_LIMIT_MS ? path : undefined
}

export const saveDesktopReturnPath = (search: string) => savePath(DESKTOP_RETURN_KEY, `/desktop-login${search}`)
export const clearDesktopReturnPath = () => removePath(DESKTOP_RETURN_KEY)

/** The only allowed form of `next`: an external application that asks our own server for access. */
const APPLICATION_REQUEST = '/oauth/authorize?'
export const safeNextUrl = (next: string | null) => (next?.startsWith(APPLICATION_REQUEST) ? next : undefined)

/** Remembers `next` for a sign-in provider that returns to the start page, where the URL no longer contains it. */
export const saveNextUrl = (next: string) => savePath(NEXT_KEY, next)
export const savedNextUrl = () => loadPath(NEXT_KEY, APPLICATION_REQUEST)
export const clearNextUrl = () => removePath(NEXT_KEY)

/** Leaves the portal for one of the server's own pages, which the router does not know. */
export function redirectToNextUrl(next: string) {
  clearNextUrl()
  location.replace(next)
}

/** Returns the path without removing it. The page to which it leads does that. */
export function pendingReturnPath(): string | undefined {
  return sessionStore.get(WHATSAPP_RETURN_KEY) === '/whatsapp-login'
    ? '/whatsapp-login'
    : loadPath(DESKTOP_RETURN_KEY, '/desktop-login?')
}
