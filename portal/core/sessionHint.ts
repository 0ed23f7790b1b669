// The script that runs before the entry module (`preloadFrame.ts`) uses this file too, so it must not import any
// library.
import { localStore } from '#base/storage.ts'
import { routeOf, SIGNED_IN_PATHS } from './routePaths.ts'

/**
 * The local storage key whose value is "1" while a session is likely. The next start then loads the signed-in portal at
 * once.
 */
export const SESSION_HINT_KEY = 'brivok.session-hint'

/** Whether opening this path will most likely show the signed-in portal, and not the sign-in page. */
export function isSignedInPageLikely(pathname: string): boolean {
  const route = routeOf(pathname)
  return SIGNED_IN_PATHS.some((path) => path === route) && localStore.get(SESSION_HINT_KEY) === '1'
}
