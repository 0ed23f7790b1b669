import type { QueryClient } from '@tanstack/react-query'
import { localStore } from '#base/storage.ts'
import { boardQuery, conversationsQuery } from '#core/queries.ts'
import { infoQuery, meQuery, SESSION_HINT_KEY } from '#core/session.ts'

const SIGNED_IN_PREFIXES = ['/c/', '/s/', '/conciliacion', '/facturacion', '/correo', '/bancos/cuentas', '/servicios']

/**
 * Where a session is likely, starts the frame's downloads and first requests side by side, without waiting for the
 * session check. What fails here is asked for again by whoever needs it.
 */
export function warmUp(cache: QueryClient, pathname: string) {
  const signedInPath = pathname === '/' || SIGNED_IN_PREFIXES.some((prefix) => pathname.startsWith(prefix))
  if (!signedInPath || localStore.get(SESSION_HINT_KEY) !== '1') return
  void Promise.allSettled([
    import('#frame/Layout.tsx'),
    import('#chat/ChatPage.tsx'),
    cache.prefetchQuery({ ...meQuery, retry: false }),
    cache.prefetchQuery({ ...infoQuery, retry: false }),
    cache.prefetchQuery({ ...conversationsQuery, retry: false }),
    cache.prefetchQuery({ ...boardQuery, retry: false }),
  ])
}
