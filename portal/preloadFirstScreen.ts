import type { QueryClient } from '@tanstack/react-query'
import { boardQuery, conversationsQuery } from '#core/queries.ts'
import { routeOf } from '#core/routePaths.ts'
import { authStatusQuery, infoQuery, meQuery } from '#core/session.ts'
import { isSignedInPageLikely } from '#core/sessionHint.ts'

/**
 * Starts the requests and downloads of the first screen in parallel, before React renders. If the visitor probably has
 * a session, does not wait until the session is checked. Errors are ignored: the component that needs the data fetches
 * it again.
 */
export function preloadFirstScreen(cache: QueryClient, pathname: string) {
  const route = routeOf(pathname)
  if (route === '/login') void cache.prefetchQuery(authStatusQuery)
  if (!isSignedInPageLikely(pathname)) return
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
