import { expect, test } from 'vitest'
import { sessionStore } from '#base/storage.ts'
import { rememberConnection, takeConnection } from './connectionIntent.ts'

function storageWith(stored?: unknown) {
  return {
    ...sessionStore,
    getJson: () => stored,
    setJson(_: string, value: unknown) {
      stored = value
      return true
    },
    remove() {
      stored = undefined
    },
  }
}

test('a saved connection can be taken only once, and a link without a target does not replace it', () => {
  const storage = storageWith()
  expect(['payway', 'bbva', 'Santander'].map((slug) => rememberConnection(slug, storage, 0))).toEqual([
    true,
    false,
    false,
  ])
  expect(takeConnection(storage, 1)?.target).toEqual({
    kind: 'settings',
    tab: 'conexiones',
    worker: 'PrismaStandard',
  })
  expect(takeConnection(storage, 1)).toBeUndefined()
})

test.for<[stored: unknown, followed: boolean]>([
  [{ slug: 'gmail', expires: 1_200_100 }, true],
  [{ slug: 'gmail', expires: 1_200_101 }, false],
  [{ slug: 'gmail', expires: 100 }, false],
  [{ slug: 'gmail', expires: '5000' }, false],
  [{ slug: 'shopify', expires: 5000 }, false],
  ['gmail', false],
])('at the time 100, the saved connection %j is still used: %s', ([stored, followed]) => {
  const storage = storageWith(stored)
  expect(takeConnection(storage, 100)?.slug).toBe(followed ? 'gmail' : undefined)
  expect(storage.getJson()).toBeUndefined()
})
