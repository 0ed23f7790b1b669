import { expect, test } from 'vitest'
import { toPlainNumber } from './plain-number.ts'

test.for<[string, string?]>([
  ['1500', '1500'],
  ['1500,50', '1500.50'],
  ['$ 1.500,50', '1500.50'],
  ['S/. 1,500.50', '1500.50'],
  ['6,000,000', '6000000'],
  ['0.125', '0.125'],
  ['-5 unidades', '-5'],
  ['+54 11 5555 6666', '541155556666'],
  ['1.500'],
  ['1,500'],
  ['S/.1500'],
  ['5/3/2026'],
  ['cinco'],
])('a number written as %s is %s', ([text, number]) => {
  expect(toPlainNumber(text)).toBe(number)
})
