import { expect, test } from 'vitest'
import { threeWayMerge } from './threeWayMerge.ts'

const STORED = {
  name: 'Norte',
  rights: ['ver', 'exportar'],
  companies: null as string[] | null,
  access: { host: 'a', user: 'ana' },
  people: [{ id: '9', as: 'ana' }],
}

test.each([
  ['different fields', { name: 'Sur' }, { access: { host: 'b', user: 'ana' } }],
  ['the same field', { name: 'Sur' }, { name: 'Este' }, { name: 'Sur' }],
  [
    'entries of the same list',
    { rights: ['ver', 'exportar', 'emitir'] },
    { rights: ['ver'] },
    { rights: ['ver', 'emitir'] },
  ],
  ['a new order', { rights: ['exportar', 'ver'] }, {}],
  ['a list that was null before', { companies: ['1'] }, { companies: ['2'] }, { companies: ['1'] }],
  [
    'fields of the same record',
    { access: { host: 'a', user: 'eva' } },
    { access: { host: 'b', user: 'ana' } },
    { access: { host: 'b', user: 'eva' } },
  ],
  [
    'rows of the same list',
    {
      people: [
        { id: '9', as: 'ana' },
        { id: '4', as: 'leo' },
      ],
    },
    { people: [] },
    { people: [{ id: '4', as: 'leo' }] },
  ],
])('merges the changes of two people: %s', (_, mine, theirs, result = { ...mine, ...theirs }) => {
  expect(threeWayMerge(STORED, { ...STORED, ...mine }, { ...STORED, ...theirs })).toEqual({ ...STORED, ...result })
})
