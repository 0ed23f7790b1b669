import { QueryClient } from '@tanstack/react-query'
import type { ReactElement } from 'react'
import { page } from 'vitest/browser'
import { queryClient } from '#core/queryClient.ts'
import { fakeServer } from './fakeServer.ts'
import { renderScreen } from './renderScreen.tsx'

/** Opens a screen in a wide window for a user with only these permissions. Failed requests are not repeated. */
export async function openWithPermissions(
  screen: ReactElement,
  permisos: readonly string[],
  responses: Parameters<typeof fakeServer>[0],
) {
  await page.viewport(1400, 900)
  const me = { username: 'ana', name: 'Ana', role: 'member', acceso: { permisos } }
  const requests = fakeServer({ 'GET /api/auth/me': me, ...responses })
  const cache = new QueryClient({
    defaultOptions: { queries: { ...queryClient.getDefaultOptions().queries, retry: false } },
  })
  cache.setQueryData(['me'], me)
  const { unmount } = await renderScreen(screen, { cache })
  return { cache, unmount, requests, posted: () => requests.filter(({ method }) => method === 'POST') }
}
