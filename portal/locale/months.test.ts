import { expect, test } from 'vitest'
import { longMonthLabel, monthGridCells, monthLabel, monthName, weekdayNames } from './months.ts'

test.each([
  ['2021-02', 0, 28, 28],
  ['2026-03', 6, 31, 42],
  ['2024-02', 3, 29, 35],
])('the grid of %s starts after %i empty cells and has %i days in %i cells', (month, lead, days, size) => {
  const cells = monthGridCells(month)
  expect(cells.indexOf(`${month}-01`)).toBe(lead)
  expect(cells.filter(Boolean).at(-1)).toBe(`${month}-${days}`)
  expect(cells).toHaveLength(size)
})

// These tests run at UTC−3, where the first instant of a month in UTC still belongs to the month before.
test('the time zone does not shift the names of months and weekdays', () => {
  expect(monthName(2026, 1, 'es')).toBe('Enero')
  expect(weekdayNames('en').join()).toMatch(/^Monday,.*,Sunday$/)
  expect(monthLabel('2026-01', 'en-US')).toBe('Jan 2026')
  expect(longMonthLabel('2026-11')).toBe('noviembre de 2026')
})

test.each(['2026-1', '2026-01-15', '2026-13', ''])('"%s" is not a month and stays as it is', (text) => {
  expect(monthLabel(text)).toBe(text)
})
