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
