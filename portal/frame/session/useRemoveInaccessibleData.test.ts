/*
 * Checks the comparison of two accesses, and then what the removal does to a real query cache. The
 * second part needs observers, because the removal treats queries on screen differently from those
 * that nobody watches.
 */
import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import type { UserAccess } from '#core/api/sessionRecords.ts'
import { hasLostAccess, removeInaccessibleData } from './useRemoveInaccessibleData.ts'

test.each<[UserAccess | undefined, UserAccess, boolean]>([
  [undefined, { permisos: ['ver_impuestos'] }, true],
  [{ permisos: ['ver_impuestos', 'exportar'] }, { permisos: ['ver_impuestos'] }, false],
  [{ empresas: null }, { empresas: ['a'] }, true],
  [{ comercios: ['1'] }, { comercios: [] }, true],
  [{ comercios: ['1'] }, { comercios: ['1', '2'] }, false],
  [{ permisos: ['ver_impuestos'] }, { admin: true, empresas: [] }, false],
])('from %j to %j the user has lost access: %s', (before, now, less) => expect(hasLostAccess(before, now)).toBe(less))

test('data is removed only if it is rejected or not on screen; all other data stays during the refetch', async () => {
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  let withdrawn = false
  // Each observer stays subscribed, which keeps its query active, and logs every `data` it is
  // given, so that a brief gap would show too.
  const shown = (['invoicing', 'banks'] as const).map((name) => {
    const queryFn = async () => (withdrawn && name === 'banks' ? Promise.reject(new Error('403')) : { name, withdrawn })
    const seen: unknown[] = []
    new QueryObserver(cache, { queryKey: [name], queryFn }).subscribe(({ data }) => seen.push(data))
    return seen
  })
  // Without an observer this entry is inactive, so it is reset at once and not refetched first.
  cache.setQueryData(['libros'], 'out of sight')
  await expect.poll(() => shown.map((seen) => seen.at(-1))).toMatchObject([{ name: 'invoicing' }, { name: 'banks' }])

  // Emptied so that the checks below see only what arrives after the removal has begun.
  for (const seen of shown) seen.length = 0
  withdrawn = true
  removeInaccessibleData(cache)
  await expect.poll(() => shown.map((seen) => seen.at(-1))).toEqual([{ name: 'invoicing', withdrawn }, undefined])
  // The last value alone would not reveal that the form's data had vanished for a moment during
  // the refetch.
  expect(shown[0]).not.toContain(undefined)
  expect(cache.getQueryData(['libros'])).toBeUndefined()
})
