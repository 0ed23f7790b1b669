// What a visitor was about to do when a sign-in came between. Session storage outlasts the detour through an
// external provider and stays with the one tab.
import { sessionStore } from '#base/storage.ts'
import { SIGN_IN_LIMIT_MS } from './programs/signInRequest.ts'

export const WHATSAPP_RETURN_KEY = 'brivok.whatsapp-return'
const DESKTOP_RETURN_KEY = 'brivok.desktop-return'
const DESKTOP_RETURN_TIME_KEY = 'brivok.desktop-return-at'

export function rememberDesktopReturn(search: string) {
  sessionStore.set(DESKTOP_RETURN_KEY, `/desktop-login${search}`)
  sessionStore.set(DESKTOP_RETURN_TIME_KEY, String(Date.now()))
}

export function forgetDesktopReturn() {
  sessionStore.remove(DESKTOP_RETURN_KEY)
  sessionStore.remove(DESKTOP_RETURN_TIME_KEY)
}

function desktopReturn(): string | undefined {
  const address = sessionStore.get(DESKTOP_RETURN_KEY)
  const since = Number(sessionStore.get(DESKTOP_RETURN_TIME_KEY) ?? Date.now())
  // Past the limit no program waits for the answer any more.
  return address?.startsWith('/desktop-login?') && Date.now() - since <= SIGN_IN_LIMIT_MS ? address : undefined
}

/** Only reads: the page that left the path takes it away. */
export function pendingReturnPath(): string | undefined {
  return sessionStore.get(WHATSAPP_RETURN_KEY) === '/whatsapp-login' ? '/whatsapp-login' : desktopReturn()
}
