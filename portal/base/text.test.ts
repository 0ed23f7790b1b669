import { expect, test } from 'vitest'
import { createSearchMatcher, removeEmptyLines } from './text.ts'

test.each([
  ['30-68614666-5', 'Río Papel 30-68614666-5', true],
  ['30686146665', 'Río Papel 30-68614666-5', true],
  ['306861', 'Río Papel 30-68614666-5', true],
  ['30-68614666-5', 'Río Papel 30686146665', true],
  ['606', 'Vence 2026-06-18', false],
])('searching for %s in "%s" matches: %s', (typed, row, found) => expect(createSearchMatcher(typed)(row)).toBe(found))

test.each([
  ['Hola\r\n \n\nChau', 'Hola\nChau'],
  ['Hola\rChau', 'Hola\nChau'],
  ['Hola\u3164\n\u3164\nChau', 'Hola\nChau'],
  [`Hola${'\u00a0'.repeat(90)}Chau`, 'Hola\nChau'],
  ['\u2067\u2066El pago\u2069\u2066, no \u2069\u2066el detalle\u2069\u2069', 'El pago, no el detalle'],
  ['Enero\t\t5\n  Febrero 👩‍💻', 'Enero\t\t5\n  Febrero 👩‍💻'],
])('%j without empty lines is %j', (text, expected) => expect(removeEmptyLines(text)).toBe(expected))
