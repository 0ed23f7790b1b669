import { expect, test } from 'vitest'
import {
  calculatePreviewTotals,
  createWithholdingRow,
  parseRateInBasisPoints,
  withholdingAmount,
} from './withholdings.ts'

test.for([
  [100_000, 200, 0, 2000],
  [100_000, 200, 40_000, 1200],
  [100_000, 200, 120_000, 0],
  [100_000, 200, -500, 2000],
  [1, 5000, 0, 1],
  [100_000, -200, 0, 0],
  [Number.NaN, 200, 0, 0],
] as const)('a base of %d at %d basis points over a minimum of %d withholds %d', ([base, rate, minimum, withheld]) => {
  expect(withholdingAmount(base, rate, minimum)).toBe(withheld)
})

test('parses a typed percentage into basis points', () => {
  expect(['3,5', '0.75', '1.750', '1,15', '-2', '2 %'].map(parseRateInBasisPoints)).toEqual([350, 75, 175, 115, 0, 200])
})

test('the net amount is never negative, and there are no totals if an amount is invalid', () => {
  const row = createWithholdingRow([])
  expect(calculatePreviewTotals(1000, [row, { ...row, base: 100_000 }])).toMatchObject({ withheld: 2020, net: 0 })
  expect(calculatePreviewTotals(1000, [row, { ...row, minimo: 'invalid' }])).toBeUndefined()
})
