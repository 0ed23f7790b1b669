import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { type CacheName, refetchAfterWrite } from './cacheKeys.ts'

test('a write refetches visible data of its own keys at once, and all hidden data when it is next shown', async () => {
  const cache = new QueryClient()
  const fetched: string[] = []
  const queryFor = (name: CacheName, staleTime = 3_600_000) => ({
    queryKey: [name] as const,
    queryFn: () => fetched.push(name),
    staleTime,
  })
  const [own, otherVisible, hidden] = [queryFor('documents'), queryFor('me'), queryFor('widget')]
  const fetchedOnce = queryFor('info', Number.POSITIVE_INFINITY)
  for (const each of [own, otherVisible, hidden, fetchedOnce]) await cache.fetchQuery(each)
  for (const each of [own, otherVisible]) new QueryObserver(cache, each).subscribe(() => {})

  fetched.length = 0
  await refetchAfterWrite(cache, ['documents'])
  expect(fetched).toEqual(['documents'])
  for (const each of [otherVisible, hidden, fetchedOnce]) await cache.fetchQuery(each)
  expect(fetched).toEqual(['documents', 'widget'])
})
