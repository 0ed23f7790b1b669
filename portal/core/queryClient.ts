import { focusManager, onlineManager, QueryClient } from '@tanstack/react-query'
import { desktopBridge } from './desktopBridge.ts'

/** The cache of server data that all screens share. */
export const queryClient = new QueryClient({
  defaultOptions: {
    // With `networkMode: 'always'`, a request fails with an error if there is no network. By default it would wait
    // without telling the user.
    queries: {
      staleTime: 30_000,
      refetchOnWindowFocus: false,
      retry: 1,
      networkMode: 'always',
      // Off by default with this `networkMode`.
      refetchOnReconnect: true,
    },
    mutations: { networkMode: 'always' },
  },
})

// Some queries refetch when the user returns to the page. By default that is when the page becomes visible. But the
// desktop program's window counts as visible even behind another program, so use its focus event too.
if (desktopBridge()) addEventListener('focus', () => focusManager.onFocus())

// By default, every open tab refetches all data when the network is back. Here a hidden tab that was offline stays
// offline until it becomes visible. The library also expects a network at the start, but the desktop program can start
// without one.
onlineManager.setEventListener((setOnline) => {
  const updateOnlineState = () =>
    setOnline(navigator.onLine !== false && (onlineManager.isOnline() || !document.hidden))
  const listening = new AbortController()
  for (const event of ['online', 'offline', 'visibilitychange'])
    globalThis.window?.addEventListener(event, updateOnlineState, listening)
  updateOnlineState()
  return () => listening.abort()
})
