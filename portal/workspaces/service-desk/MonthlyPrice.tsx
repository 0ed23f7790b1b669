/*
 * Shows a price given in cents as money followed by "/ mes", without a line break between the two.
 */
import type { Cents } from '#locale/money.ts'
import { centsToMoney } from '../shared/figures.ts'

export const MonthlyPrice = ({ cents, currency }: { cents: Cents; currency: string }) => (
  <span className="figures whitespace-nowrap font-semibold">
    <span>{centsToMoney(cents, currency)}</span> <span className="font-medium text-muted text-note">/ mes</span>
  </span>
)
