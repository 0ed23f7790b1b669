import { queryOptions, useQuery } from '@tanstack/react-query'
import { useLayoutEffect } from 'react'
import { localStore } from '#base/storage.ts'
import { apiClient } from '../api/apiClient.ts'
import { applyTheme, removeTheme } from './applyTheme.ts'

export const appearanceQueryKey = (org: string, user: string) => ['appearance', org, user] as const
export const appearanceCacheKey = (org: string, user: string) =>
  `brivok.appearance.${encodeURIComponent(org)}.${encodeURIComponent(user)}`

export const appearanceQuery = (org: string, user: string) =>
  queryOptions({
    queryKey: appearanceQueryKey(org, user),
    queryFn: () => apiClient.appearance(),
    staleTime: 60_000,
    refetchOnWindowFocus: 'always',
  })

/** Applies the user's last known theme at once, and the server's when it has loaded. */
export function AppearanceSync({ org, user }: { org: string; user: string }) {
  const { data } = useQuery(appearanceQuery(org, user))
  const cacheKey = appearanceCacheKey(org, user)

  useLayoutEffect(() => {
    applyTheme(localStore.get(cacheKey))
    return removeTheme
  }, [cacheKey])

  useLayoutEffect(() => {
    if (!data) return
    applyTheme(data.theme)
    localStore.set(cacheKey, data.theme)
  }, [data, cacheKey])

  return null
}
