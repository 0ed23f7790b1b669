import { expect, test } from 'vitest'
import { addRowOnce } from './concurrentChanges.ts'

test('while its list is still loading, a row can be added at the first try, even if an old one is similar', async () => {
  const added = addRowOnce(
    async () => [{ id: 'old' }],
    () => true,
    {},
    async () => 'saved',
  )
  await expect(added).resolves.toBe('saved')
})

test('equal rows can be added one after the other before the displayed list is refetched, even if it is cut to the newest', async () => {
  const rows = [{ id: '1' }, { id: '2' }]
  const snapshot = { data: ['1', '2'] }
  const add = () =>
    addRowOnce(
      async () => rows.slice(-2),
      () => true,
      snapshot,
      async () => rows.push({ id: `${rows.length + 1}` }),
    )
  await add()
  await add()
  await expect(add()).resolves.toBe(5)
})
