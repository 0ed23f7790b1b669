import { clamp } from '#base/values.ts'
import type { SettledTotals, SettlementMonthRow } from '#core/api/settlementRecords.ts'
import { percentOf, totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'

const MIN_BAR = 2

/**
 * Returns the deductions in percent of the gross amount. The result is always positive, although some card processors
 * report deductions as negative amounts.
 */
export function effectiveDeductionRate(rows: readonly SettledTotals[]) {
  const [deducted, gross] = [totalOf(rows, (row) => row.total_descontado), totalOf(rows, (row) => row.bruto_liquidado)]
  return percentOf(deducted && Math.abs(deducted), gross)
}

type Month = Pick<SettlementMonthRow, 'bruto' | 'neto'>

/**
 * Returns the lengths of the two parts of a month's bar, net amount and deductions, in percent of the cell. The month
 * with the highest amount has the longest bar.
 */
export function monthBarLengths({ bruto, neto }: Month, months: readonly Month[]) {
  const scale = Math.max(1, ...months.flatMap((month) => [month.bruto ?? 0, month.neto ?? 0]))
  const gross = bruto ?? 0
  const length = clamp((Math.abs(gross) / scale) * 100, MIN_BAR, 100)
  const net = gross > 0 ? length * clamp((neto ?? 0) / gross, 0, 1) : length
  return { net, deducted: length - net }
}
