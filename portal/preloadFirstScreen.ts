import type { QueryClient } from '@tanstack/react-query'
import { boardQuery, conversationsQuery } from '#core/queries.ts'
import { routeOf } from '#core/routePaths.ts'
import { authStatusQuery, infoQuery, meQuery } from '#core/session.ts'
import { expectsSession } from '#core/sessionHint.ts'

/**
 * Starts what the first screen will need side by side, before anything is drawn: where a session is likely, without
 * waiting for its check. What fails here is asked for again by whoever needs it.
 */
export function preloadFirstScreen(cache: QueryClient, pathname: string) {
  const route = routeOf(pathname)
  if (route === '/login') void cache.prefetchQuery(authStatusQuery)
  if (!expectsSession(pathname)) return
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
