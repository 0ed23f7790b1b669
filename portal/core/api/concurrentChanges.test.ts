import { expect, test } from 'vitest'
import { addRowOnce } from './concurrentChanges.ts'
import { commonErrorText } from './errors.ts'

test('while its list is still loading, an old similar row does not stop a new one, but one after a lost response does', async () => {
  const rows = [{ id: 'old' }]
  const snapshot = {}
  const add = (send: () => Promise<string>) =>
    addRowOnce(
      async () => [...rows],
      () => true,
      snapshot,
      send,
    )
  const lost = add(async () => {
    rows.push({ id: 'new' })
    throw new Error('lost')
  })
  await expect(lost).rejects.toThrow('lost')
  await expect(add(async () => 'saved')).rejects.toThrow(commonErrorText('c.registro_nuevo'))
  await expect(add(async () => 'saved')).resolves.toBe('saved')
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

test("while the displayed list lacks the user's last row, somebody else's row stops only a similar new one", async () => {
  const rows = [{ id: '1', amount: 1 }]
  const snapshot = { data: ['1'] }
  const add = (amount: number) =>
    addRowOnce(
      async () => [...rows],
      (row) => row.amount === amount,
      snapshot,
      async () => rows.push({ id: `${rows.length + 1}`, amount }),
    )
  await add(1)
  rows.push({ id: 'by a colleague', amount: 2 })
  await add(1)
  await expect(add(2)).rejects.toThrow(commonErrorText('c.registro_nuevo'))
  await expect(add(1)).resolves.toBe(5)
  await expect(add(2)).resolves.toBe(6)
})
