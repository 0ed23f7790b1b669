import { expect, test } from 'vitest'
import { merged } from './merged.ts'

const STORED = {
  name: 'Norte',
  rights: ['ver', 'exportar'],
  companies: null as string[] | null,
  access: { host: 'a', user: 'ana' },
  people: [{ id: '9', as: 'ana' }],
}

test.each([
  ['another field', { name: 'Sur' }, { access: { host: 'b', user: 'ana' } }],
  ['the same field', { name: 'Sur' }, { name: 'Este' }, { name: 'Sur' }],
  ['ticks of one list', { rights: ['ver', 'exportar', 'emitir'] }, { rights: ['ver'] }, { rights: ['ver', 'emitir'] }],
  ['an order', { rights: ['exportar', 'ver'] }, {}],
  ['a limit where there was none', { companies: ['1'] }, { companies: ['2'] }, { companies: ['1'] }],
  [
    'fields of one record',
    { access: { host: 'a', user: 'eva' } },
    { access: { host: 'b', user: 'ana' } },
    { access: { host: 'b', user: 'eva' } },
  ],
  [
    'rows of one list',
    {
      people: [
        { id: '9', as: 'ana' },
        { id: '4', as: 'leo' },
      ],
    },
    { people: [] },
    { people: [{ id: '4', as: 'leo' }] },
  ],
])('what two people have changed at once is merged: %s', (_, mine, theirs, result = { ...mine, ...theirs }) => {
  expect(merged(STORED, { ...STORED, ...mine }, { ...STORED, ...theirs })).toEqual({ ...STORED, ...result })
})
