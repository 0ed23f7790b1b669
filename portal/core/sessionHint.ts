// Also read by the script that runs before the entry (`headStart.ts`), so it must import no library.
import { localStore } from '#base/storage.ts'
import { routeOf, SIGNED_IN_PATHS } from './routePaths.ts'

/** "1" in local storage while a session is likely: the next start then loads the frame without waiting. */
export const SESSION_HINT_KEY = 'brivok.session-hint'

/** Whether a start at this address will most likely end in the signed-in frame. */
export function expectsSession(pathname: string): boolean {
  const route = routeOf(pathname)
  return SIGNED_IN_PATHS.some((path) => path === route) && localStore.get(SESSION_HINT_KEY) === '1'
}
