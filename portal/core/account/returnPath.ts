// What a visitor was about to do when a sign-in came between. Session storage outlasts the detour through an
// external provider and stays with the one tab.
import { sessionStore } from '#base/storage.ts'
import { SIGN_IN_LIMIT_MS } from './programs/signInRequest.ts'

export const WHATSAPP_RETURN_KEY = 'brivok.whatsapp-return'
const DESKTOP_RETURN_KEY = 'brivok.desktop-return'
const NEXT_KEY = 'brivok.next'
const timeKey = (key: string) => `${key}-at`

function storePath(key: string, address: string) {
  sessionStore.set(key, address)
  sessionStore.set(timeKey(key), String(Date.now()))
}

function removePath(key: string) {
  sessionStore.remove(key)
  sessionStore.remove(timeKey(key))
}

function readPath(key: string, prefix: string): string | undefined {
  const address = sessionStore.get(key)
  const since = Number(sessionStore.get(timeKey(key)) ?? Date.now())
  // Past the limit no program waits for the answer any more.
  return address?.startsWith(prefix) && Date.now() - since <= SIGN_IN_LIMIT_MS ? address : undefined
}

export const saveDesktopReturnPath = (search: string) => storePath(DESKTOP_RETURN_KEY, `/desktop-login${search}`)
export const clearDesktopReturnPath = () => removePath(DESKTOP_RETURN_KEY)

/** The only `next` that is followed: an outside application asking our own server for access. */
const APPLICATION_REQUEST = '/oauth/authorize?'
export const safeNextUrl = (next: string | null) => (next?.startsWith(APPLICATION_REQUEST) ? next : undefined)

/** For a sign-in that comes back to the start page, not to the address that names it. */
export const saveNextUrl = (next: string) => storePath(NEXT_KEY, next)
export const savedNextUrl = () => readPath(NEXT_KEY, APPLICATION_REQUEST)
export const clearNextUrl = () => removePath(NEXT_KEY)

/** Leaves the portal: the router knows none of the server's own pages. */
export function redirectToNextUrl(next: string) {
  clearNextUrl()
  location.replace(next)
}

/** Only reads: the page that left the path takes it away. */
export function savedReturnPath(): string | undefined {
  return sessionStore.get(WHATSAPP_RETURN_KEY) === '/whatsapp-login'
    ? '/whatsapp-login'
    : readPath(DESKTOP_RETURN_KEY, '/desktop-login?')
}
