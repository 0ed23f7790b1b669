import { afterEach, describe, expect, test, vi } from 'vitest'
import { type Organization, sampleAccounts } from '../accounts.ts'
import { createDemo, rejectRequest } from '../demo.ts'
import { type Filters, pageOf } from './pageOf.ts'
import { runAfter, runEvery } from './timers.ts'
import { requireCurrentVersion, runOnce } from './writes.ts'

describe('pageOf', () => {
  const rows = [
    { id: 'a', name: 'Ñandú Envases', cents: 500 },
    { id: 'b', name: 'Almacén Pérez', cents: null },
    { id: 'c', name: 'Pérez Hermanos', cents: 500 },
    { id: 'd', name: 'Óptica Sur', cents: -20 },
    { id: 'e', name: 'Zeta', cents: 1000 },
  ]

  test.each<[Filters, string, [total: number, page: number, pages: number]]>([
    [{}, 'abc', [5, 1, 2]],
    [{ pagina: '2' }, 'de', [5, 2, 2]],
    [{ page: '9', limit: '2' }, 'e', [5, 3, 3]],
    [{ offset: '2', limite: '2' }, 'cd', [5, 2, 3]],
    [{ pagina: 'x', limite: '-1', orden: 'constructor' }, 'abc', [5, 1, 2]],
    [{ buscar: ' PEREZ  almacen' }, 'b', [1, 1, 1]],
    [{ q: 'nadie' }, '', [0, 1, 1]],
    [{ orden: 'importe', limite: '9' }, 'eacdb', [5, 1, 1]],
    [{ orden: 'importe', dir: 'asc', limite: '9' }, 'daceb', [5, 1, 1]],
    [{ sort: 'nombre', dir: 'asc', limite: '9' }, 'badce', [5, 1, 1]],
  ])('%j gives the rows %j', (query, ids, counts) => {
    const found = pageOf(rows, query, {
      search: ({ name }) => [name],
      sorts: { importe: ({ cents }) => cents, nombre: ({ name }) => name },
      size: 3,
    })
    expect(found.rows.map(({ id }) => id).join('')).toBe(ids)
    expect([found.total, found.page, found.pages]).toEqual(counts)
  })
})

describe('writes', () => {
  test.each([1, undefined, null])('version %s does not change version 0', (sent) => {
    expect(() => requireCurrentVersion({ version: 0 }, sent)).toThrow(expect.objectContaining({ status: 409 }))
    expect(() => requireCurrentVersion({ version: 0 }, 0)).not.toThrow()
  })

  test('a request key creates one record in one organization, and can be used again after an error', async () => {
    const [ours, theirs] = sampleAccounts().organizations as [Organization, Organization]
    let made = 0
    const make = async () => ++made
    await expect(runOnce(ours, 'key', async () => rejectRequest(400, 'Falta el importe.'))).rejects.toThrow('Falta')
    expect(await Promise.all([runOnce(ours, 'key', make), runOnce(ours, 'key', make)])).toEqual([1, 1])
    expect(await Promise.all([runOnce(theirs, 'key', make), runOnce(ours, '', make), runOnce(ours, '', make)])).toEqual(
      [2, 3, 4],
    )
  })
})

describe('timers', () => {
  afterEach(() => void vi.useRealTimers())

  test.each([
    [2, ['every', 'later', 'every']],
    [0, ['later', 'too late']],
  ])('at pace %i, only these timers run until the server closes: %j', (pace, expected) => {
    vi.useFakeTimers()
    const demo = createDemo({ pace })
    const taken: string[] = []
    runEvery(demo, 100, () => taken.push('every'))
    runAfter(demo, 150, () => taken.push('later'))
    runAfter(demo, 300, () => taken.push('too late'))
    runAfter(demo, 10, () => taken.push('cancelled'))()
    vi.advanceTimersByTime(450)
    demo.events.emit('close')
    vi.advanceTimersByTime(5000)
    expect(taken).toEqual(expected)
  })
})
