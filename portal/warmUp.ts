import type { QueryClient } from '@tanstack/react-query'
import { localStore } from '#base/storage.ts'
import { boardQuery, conversationsQuery } from '#core/queries.ts'
import { routeOf, SIGNED_IN_PATHS } from '#core/routePaths.ts'
import { authStatusQuery, infoQuery, meQuery, SESSION_HINT_KEY } from '#core/session.ts'

/**
 * Starts what the first screen will need side by side, before anything is drawn: where a session is likely, without
 * waiting for its check. What fails here is asked for again by whoever needs it.
 */
export function warmUp(cache: QueryClient, pathname: string) {
  const route = routeOf(pathname)
  if (route === '/login') void cache.prefetchQuery(authStatusQuery)
  if (!SIGNED_IN_PATHS.some((path) => path === route) || localStore.get(SESSION_HINT_KEY) !== '1') return
  void Promise.allSettled([
    cache.prefetchQuery({ ...meQuery, retry: false }),
    import('#frame/Layout.tsx'),
    import('#chat/AuthStart.tsx'),
    route === '/c/:id' && import('#chat/screen/ConversationView.tsx'),
    cache.prefetchQuery({ ...infoQuery, retry: false }),
    cache.prefetchQuery({ ...conversationsQuery, retry: false }),
    cache.prefetchQuery({ ...boardQuery, retry: false }),
  ])
}
