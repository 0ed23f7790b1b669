/*
 * Checks date labels in both languages, and that impossible or differently written dates come back
 * unchanged.
 */
import { expect, test } from 'vitest'
import { isoDateLabel } from './isoDateLabel.ts'

test.each([
  ['2024-01-05', true, '5 ene 2024'],
  ['2024-01-05', 'en', 'Jan 5, 2024'],
  ['2024-02-30', 'es', '2024-02-30'],
  ['05/01/2024', 'es', '05/01/2024'],
] as const)('%s in %s reads %s', (value, language, label) => {
  expect(isoDateLabel(value, language)).toBe(label)
})
