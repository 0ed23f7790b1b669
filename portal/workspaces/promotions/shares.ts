import type { InstallmentTierRow, PromotionMonthRow, PromotionsSummary } from '#core/api/promotionRecords.ts'
import { magnitudeOrZero, percentOf, totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'

/** A paler accent color. In a theme with a green accent, the full color would look like the green of other parts. */
const ACCENT = 'bg-accent/60'
const TIER_COLORS = new Map([
  ['1', 'bg-ok'],
  ['4_6', 'bg-warn'],
  ['7_mas', 'bg-bad'],
  ['sin_cuotas', 'bg-ink/20'],
])

const MIN_BAR_PERCENT = 6
const COST_WEIGHT = 4

export function addSharesToTiers(tiers: InstallmentTierRow[]) {
  const total = totalOf(tiers, (tier) => tier.bruto)
  return tiers.map((tier) => ({
    ...tier,
    share: percentOf(tier.bruto, total) ?? 0,
    color: TIER_COLORS.get(tier.clave) ?? ACCENT,
  }))
}

/** Returns the parts of the cost that are not 0, with their shares. If the user may not see costs, there are none. */
export function calculateCostShares(summary: PromotionsSummary) {
  const vat = magnitudeOrZero(summary.iva_costo_financiero) + magnitudeOrZero(summary.iva_tasa_directa)
  const all = [
    { id: 'cf', color: ACCENT, amount: magnitudeOrZero(summary.costo_financiero) },
    { id: 'iva', color: 'bg-warn', amount: vat },
    { id: 'td', color: 'bg-ok', amount: magnitudeOrZero(summary.tasa_directa) },
    { id: 'camp', color: 'bg-bad', amount: magnitudeOrZero(summary.cargo_campana) },
  ] as const
  const parts = summary.puede_ver_impuestos ? all.filter(({ amount }) => amount > 0) : []
  const total = totalOf(parts, (part) => part.amount)
  return parts.map((part) => ({ ...part, share: percentOf(part.amount, total) ?? 0 }))
}

/**
 * Returns the length of a month's bar in percent. A full bar stands for the highest sales of any month or four times
 * the highest cost of any month, whichever is more.
 */
export function monthBarPercent({ bruto }: PromotionMonthRow, months: PromotionMonthRow[]) {
  const scale = Math.max(
    1,
    ...months.flatMap((month) => [month.bruto, COST_WEIGHT * magnitudeOrZero(month.costo_total)]),
  )
  return Math.max(MIN_BAR_PERCENT, Math.round((bruto / scale) * 100))
}
