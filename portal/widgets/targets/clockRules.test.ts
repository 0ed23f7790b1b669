import { expect, test } from 'vitest'
import { clockZoneLabel, knownTimeZones, parseClockTarget, splitRemainingTime } from './clockRules.ts'

test('an unknown time zone is ignored, and without any the clock shows Buenos Aires', () => {
  expect(knownTimeZones(['UTC', 'Marte/Olimpo', 'america/new_york']).map(clockZoneLabel)).toEqual(['UTC', 'New York'])
  expect(knownTimeZones(['Marte/Olimpo']).map(clockZoneLabel)).toEqual(['Buenos Aires'])
})

test.each([
  ['2026-03-31', Date.UTC(2026, 3, 1, 2, 59, 59)],
  ['2026-03-31T10:00Z', Date.UTC(2026, 2, 31, 10)],
  ['2026-02-31', undefined],
  ['fin de 2026', undefined],
  ['', undefined],
])('parses the target "%s"', (text, instant) => expect(parseClockTarget(text)).toBe(instant))

test.each([
  [26 * 3_600_000 + 61_000, '1 d 02 h 01 m'],
  [59_999, '00 h 00 m 59 s'],
])('the countdown %i ms before the target', (ms, text) => expect(splitRemainingTime(ms).flat().join(' ')).toBe(text))
