/*
 * Fixes the exact results of the date formatters and parsers, with one row for each call.
 * Unreadable input differs by function: `formatDate` returns it unchanged, `formatAnyDate` returns
 * a dash, and the parsers return undefined.
 */
import { expect, test } from 'vitest'
import { addMonths, businessToday, monthRange } from './calendar.ts'
import * as dates from './formatDates.ts'

// These tests run at UTC−3, where one o'clock UTC is still the day before.
test.each([
  ['formatDate', '2024-03-15T01:00:00Z', '15/03/2024'],
  ['formatDate', 'ayer', 'ayer'],
  ['formatAnyDate', '2024-03-15T01:00:00Z', '14/03/2024'],
  ['formatAnyDate', '2024-03-15', '15/03/2024'],
  ['formatAnyDate', 'ayer', '—'],
  ['formatRecordedDay', '2024-03-15T00:45:00Z', '14/03/2024'],
  ['formatRecordedDay', '2024-03-15T00:00:00+00:00', '15/03/2024'],
  ['formatDateTime', '2024-03-15T03:05:00Z', '15/03/2024 00:05'],
  ['formatDateTime', '2024-03-15', '15/03/2024 00:00'],
  ['formatIsoValue', ' 2024-05-02T10:30:00-0500', '02/05/2024 12:30'],
  ['formatIsoValue', '2024-05-02T10:30:00', undefined],
  ['formatPeriod', '2024-03', 'mar 24'],
  ['formatPeriod', '2024-S07', 'sem 07 24'],
  ['formatPeriod', '2024-13', '2024-13'],
  ['parseDisplayDate', '29-02-2024', '2024-02-29'],
  ['parseDisplayDate', '29/02/2023', undefined],
  ['parseDisplayDate', '05/11-2024', undefined],
  ['parseTypedDate', '5/6/2026', '2026-06-05'],
  ['parseTypedDate', '1/3/98', undefined],
  ['parseTypedDate', '05062026', '2026-06-05'],
  ['parseTypedDate', ' 2026-06-05', '2026-06-05'],
  ['parseTypedDate', '31.6.2026', undefined],
  ['parseTypedDate', '5/6/202', undefined],
  ['parseTypedDate', '31/12', undefined],
  [
    'describeRunParams',
    '{"desde":"2024-01-01","hasta":"2024-01-31","modo":"simulacion"}',
    '01/01/2024 – 31/01/2024 · prueba',
  ],
  ['describeRunParams', 'null', ''],
] as const)('%s of %s is %s', (name, value, expected) => {
  // Only one argument is passed, so `describeRunParams` uses its default language, Spanish.
  expect({ ...dates }[name](value)).toBe(expected)
})

test('the format of a duration changes at one minute and at one hour', () => {
  // Negative input counts as 0, and fractions are cut off, so 59.9 stays below a minute. Hours do
  // not roll over into days: 90,061 s is 25 h, 1 min and 1 s.
  expect([-5, 59.9, 60, 3599, 90_061].map(dates.formatDuration)).toEqual(['0 s', '59 s', '1:00', '59:59', '25:01:01'])
})

test('the business day begins at midnight in Argentina, and a month ends on its last day', () => {
  // Three hours are subtracted, so 02:59 UTC is still 23:59 on the previous day, here even in the
  // previous year.
  expect(businessToday(Date.parse('2027-01-01T02:59:00Z'))).toBe('2026-12-31')
  expect(businessToday(Date.parse('2027-01-01T03:00:00Z'))).toBe('2027-01-01')
  // November plus three months crosses the year. The end is the day before 1 March, which gives
  // the 29th in a leap year.
  expect(monthRange(addMonths('2023-11', 3))).toEqual({ desde: '2024-02-01', hasta: '2024-02-29' })
})
