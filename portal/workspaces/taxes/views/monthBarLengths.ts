import type { TaxMonthRow } from '#core/api/taxRecords.ts'
import { magnitudeOrZero } from '#workspaces/shared/analytics/figures/arithmetic.ts'

const MIN_BAR_PERCENT = 2

/**
 * Returns the lengths of three parts of a month's bar, in percent: withholdings, VAT and fees. The part for other
 * charges stays empty.
 */
export function monthBarLengths(month: TaxMonthRow, months: TaxMonthRow[]) {
  const largest = Math.max(1, ...months.map(({ total }) => magnitudeOrZero(total)))
  const length = Math.max(MIN_BAR_PERCENT, (magnitudeOrZero(month.total) / largest) * 100)
  const parts = [month.retenciones_percepciones, month.iva_credito, month.comisiones_financiero].map(magnitudeOrZero)
  const whole = parts.reduce((sum, part) => sum + part, magnitudeOrZero(month.otros)) || 1
  return parts.map((part) => (part / whole) * length)
}
