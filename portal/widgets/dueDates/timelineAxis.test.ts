import { expect, test } from 'vitest'
import { barPosition } from './timelineAxis.ts'

test.each([
  ['inside', '06-11', '06-03', '06-08', 20, 50],
  ['over both ends', '06-11', '05-01', '07-01', 0, 100],
  ['wholly before', '06-11', '05-01', '05-09', 0, 1.2],
  ['wholly after', '06-11', '07-01', '07-09', 98.8, 1.2],
  ['on an axis of no length', '06-01', '06-01', '06-01', 0, 1.2],
])('a bar %s stays inside its row', (_, end, from, to, left, width) => {
  const axis = { desde: '2026-06-01', hasta: `2026-${end}` }
  expect(barPosition(axis, { inicio: `2026-${from}`, fin: `2026-${to}` })).toEqual({
    left,
    width: expect.closeTo(width),
  })
})
