import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { type CacheName, refreshKeys } from './cacheKeys.ts'

test("a write outdates other areas' figures out of sight, and asks at once only for its own", async () => {
  const cache = new QueryClient()
  const asked: string[] = []
  const reading = (name: CacheName, staleTime = 3_600_000) => ({
    queryKey: [name] as const,
    queryFn: () => asked.push(name),
    staleTime,
  })
  const [own, beside, unseen] = [reading('documents'), reading('me'), reading('widget')]
  const readOnce = reading('info', Number.POSITIVE_INFINITY)
  for (const each of [own, beside, unseen, readOnce]) await cache.fetchQuery(each)
  for (const each of [own, beside]) new QueryObserver(cache, each).subscribe(() => {})

  asked.length = 0
  await refreshKeys(cache, ['documents'])
  expect(asked).toEqual(['documents'])
  for (const each of [beside, unseen, readOnce]) await cache.fetchQuery(each)
  expect(asked).toEqual(['documents', 'widget'])
})
