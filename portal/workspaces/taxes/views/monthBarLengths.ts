import type { TaxMonthRow } from '#core/api/taxRecords.ts'
import { magnitudeOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'

const MIN_BAR_PERCENT = 2

/**
 * Returns the lengths of withholdings, VAT and fees in per cent of the bar's track. The share of other charges stays
 * empty.
 */
export function monthBarLengths(month: TaxMonthRow, months: TaxMonthRow[]) {
  const largest = Math.max(1, ...months.map(({ total }) => magnitudeOf(total)))
  const length = Math.max(MIN_BAR_PERCENT, (magnitudeOf(month.total) / largest) * 100)
  const parts = [month.retenciones_percepciones, month.iva_credito, month.comisiones_financiero].map(magnitudeOf)
  const whole = parts.reduce((sum, part) => sum + part, magnitudeOf(month.otros)) || 1
  return parts.map((part) => (part / whole) * length)
}
