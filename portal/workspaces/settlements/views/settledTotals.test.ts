import { expect, test } from 'vitest'
import { sampleSettlementGroup } from '../settlements.fixture.ts'
import { effectiveDeductionRate, monthBarLengths } from './settledTotals.ts'

test.each([
  [50, 25, { net: 25, deducted: 25 }],
  [0, 0, { net: 2, deducted: 0 }],
  [50, 80, { net: 50, deducted: 0 }],
  [50, -10, { net: 0, deducted: 50 }],
  [-300, -290, { net: 100, deducted: 0 }],
])(
  'if the largest month is 100, the bar for a gross amount of %d and a net amount of %d is %o',
  (bruto, neto, parts) => {
    const month = { bruto, neto }
    expect(monthBarLengths(month, [month, { bruto: 100, neto: null }])).toEqual(parts)
  },
)

test('the rate of the totals is positive whatever the sign of the deductions, and missing without a gross amount', () => {
  const unknown = sampleSettlementGroup('b', 'B', null)
  expect(effectiveDeductionRate([{ ...sampleSettlementGroup('a', 'A', 200), total_descontado: -8 }, unknown])).toBe(4)
  expect(effectiveDeductionRate([unknown])).toBeNull()
})
