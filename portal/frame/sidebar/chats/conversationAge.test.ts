/*
 * Checks the day groups and the short ages at their boundaries, including a day on which the
 * clocks change.
 */
import { expect, test, vi } from 'vitest'
import { groupConversationsByDay, relativeAge } from './conversationAge.ts'

const DAY = 86_400_000
/**
 * Months count from 0, so this is 18 June at 10:00 in local time.
 */
const now = new Date(2026, 5, 18, 10).getTime()

test('conversations are grouped by day, from midnight in local time, and keep their order', () => {
  const midnight = new Date(2026, 5, 18).getTime()
  // The ids are the positions: 0 is one millisecond too old for the last seven days, 1 is the last
  // moment of yesterday, 2 is midnight today and 3 is the first moment of yesterday.
  const list = [-7 * DAY - 1, -1, 0, -DAY].map((offset, id) => ({ id, created_at: midnight + offset }))
  const groups = groupConversationsByDay(list, 'es', now).map(([title, members]) => [
    title,
    members.map(({ id }) => id),
  ])
  expect(groups).toEqual([
    ['Hoy', [2]],
    ['Ayer', [1, 3]],
    ['Anteriores', [0]],
  ])
})

test('a day that is longer because the clocks change is still one day', () => {
  vi.stubEnv('TZ', 'America/Santiago')
  // This day lasts 25 hours. Going back 24 hours from the next midnight would only reach 01:00,
  // which is after this start at 00:30.
  const started = { created_at: Date.parse('2026-04-04T00:30-03:00') }
  const groups = groupConversationsByDay([started], 'es', Date.parse('2026-04-05T10:00-04:00'))
  vi.unstubAllEnvs()
  expect(groups).toEqual([['Ayer', [started]]])
})

test.each([
  [-5000, 'es', 'ahora'],
  [3_599_000, 'es', '59 min'],
  [DAY - 1, 'es', '23 h'],
  [14 * DAY - 1, 'pt', '13 d'],
  [14 * DAY, 'en', '2 w'],
  [45 * DAY, 'es', '1 mes'],
  [360 * DAY, 'es', '1 a'],
] as const)('%i ms ago reads in %s as "%s"', (age, language, text) => {
  expect(relativeAge(now - age, language, now)).toBe(text)
})
