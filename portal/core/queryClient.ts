import { focusManager, onlineManager, QueryClient } from '@tanstack/react-query'
import { desktopBridge } from './desktopBridge.ts'

/** The one cache of server data that all screens share. */
export const queryClient = new QueryClient({
  defaultOptions: {
    // Without a network a request fails and says so; by default it would wait in silence.
    queries: {
      staleTime: 30_000,
      refetchOnWindowFocus: false,
      retry: 1,
      networkMode: 'always',
      // That mode turns it off.
      refetchOnReconnect: true,
    },
    mutations: { networkMode: 'always' },
  },
})

// The library goes by the page's visibility, which the desktop program's window keeps behind another program.
if (desktopBridge()) addEventListener('focus', () => focusManager.onFocus())

// The library would have every tab ask for everything at once when the line is back: one that nobody looks at waits until
// somebody does. It also takes for granted a line at the start, where the desktop program has its page without one.
onlineManager.setEventListener((setOnline) => {
  const look = () => setOnline(navigator.onLine !== false && (onlineManager.isOnline() || !document.hidden))
  const listening = new AbortController()
  for (const event of ['online', 'offline', 'visibilitychange'])
    globalThis.window?.addEventListener(event, look, listening)
  look()
  return () => listening.abort()
})
