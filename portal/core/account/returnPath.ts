// The page to which a visitor returns after signing in. It is in session storage, which survives the visit to an
// external sign-in provider and belongs to one tab only.
import { sessionStore } from '#base/storage.ts'
import { SIGN_IN_LIMIT_MS } from './programs/signInRequest.ts'

export const WHATSAPP_RETURN_KEY = 'brivok.whatsapp-return'
const DESKTOP_RETURN_KEY = 'brivok.desktop-return'
const NEXT_KEY = 'brivok.next'
const timestampKey = (key: string) => `${key}-at`

function saveReturnPath(key: string, path: string) {
  sessionStore.set(key, path)
  sessionStore.set(timestampKey(key), String(Date.now()))
}

function removeReturnPath(key: string) {
  sessionStore.remove(key)
  sessionStore.remove(timestampKey(key))
}

function loadReturnPath(key: string, prefix: string): string | undefined {
  const path = sessionStore.get(key)
  const savedAt = Number(sessionStore.get(timestampKey(key)) ?? Date.now())
  // After this limit the program no longer waits for its sign-in.
  return path?.startsWith(prefix) && Date.now() - savedAt <= SIGN_IN_LIMIT_MS ? path : undefined
}

export const saveDesktopReturnPath = (search: string) => saveReturnPath(DESKTOP_RETURN_KEY, `/desktop-login${search}`)
export const clearDesktopReturnPath = () => removeReturnPath(DESKTOP_RETURN_KEY)

/** The only allowed start of `next`: the page on which an external application asks for access. */
const APPLICATION_REQUEST = '/oauth/authorize?'
export const safeNextUrl = (next: string | null) => (next?.startsWith(APPLICATION_REQUEST) ? next : undefined)

/**
 * Remembers `next` while the visitor signs in with Google or Microsoft, which return the visitor to the start page
 * without `next` in the URL.
 */
export const saveNextUrl = (next: string) => saveReturnPath(NEXT_KEY, next)
export const loadNextUrl = () => loadReturnPath(NEXT_KEY, APPLICATION_REQUEST)

/**
 * Opens `next`, which is a page of the server and not a route of the portal. That page replaces this one in the
 * history. Otherwise the browser's back button would show the typed password again, even after the user has signed out.
 * Never resolves, so that the form stays busy until this page is gone.
 */
export function redirectToNextUrl(next: string): Promise<never> {
  removeReturnPath(NEXT_KEY)
  location.replace(next)
  return new Promise(() => {})
}

/** Returns the path to open after signing in. Does not remove it from the storage: the page at that path does. */
export function pendingReturnPath(): string | undefined {
  return sessionStore.get(WHATSAPP_RETURN_KEY) === '/whatsapp-login'
    ? '/whatsapp-login'
    : loadReturnPath(DESKTOP_RETURN_KEY, '/desktop-login?')
}
