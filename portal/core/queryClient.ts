import { QueryClient } from '@tanstack/react-query'

/** The one cache of server data that all screens share. */
export const queryClient = new QueryClient({
  defaultOptions: {
    // Without a network a request fails and says so; by default it would wait in silence.
    queries: { staleTime: 30_000, refetchOnWindowFocus: false, retry: 1, networkMode: 'always' },
    mutations: { networkMode: 'always' },
  },
})
