import type { Figure, NamedGroup } from '#core/api/analyticRecords.ts'
import type { InstallmentPlanRow } from '#core/api/cardSaleRecords.ts'
import { averageOf, percentOf, totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { NOT_REPORTED } from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import type { SalesTexts } from '../salesTexts.ts'

/**
 * The color of sales in installments: a paler accent color. In a theme with a green accent, the full color would look
 * like the green of single payments.
 */
export const FINANCED_COLOR = 'bg-accent/50'

/** The groups of installment plans. `groupFilter` is the server's filter value for the whole group, if there is one. */
const TIERS = [
  { text: 'sales.tier_single', upTo: 1, color: 'bg-ok', groupFilter: 'contado' },
  { text: 'sales.tier_short', upTo: 3, color: FINANCED_COLOR, groupFilter: null },
  { text: 'sales.tier_medium', upTo: 6, color: 'bg-ink/60', groupFilter: null },
  { text: 'sales.tier_long', upTo: Number.POSITIVE_INFINITY, color: 'bg-warn', groupFilter: null },
  { text: 'sales.tier_none', upTo: null, color: 'bg-ink/20', groupFilter: NOT_REPORTED },
] as const

export type Tier = {
  label: string
  color: string
  operations: number
  ticket: Figure
  share: number
  drill: NamedGroup
}

const findInstallmentTier = ({ cuotas_num: installments }: InstallmentPlanRow) =>
  TIERS.find(({ upTo }) => (installments == null ? upTo === null : upTo !== null && installments <= upTo))

/** Returns the groups that have sales, from single payments to the longest plans. */
export function groupPlansIntoTiers(plans: InstallmentPlanRow[], totalSold: Figure, t: SalesTexts): Tier[] {
  return TIERS.flatMap((tier) => {
    const plansInTier = plans.filter((plan) => findInstallmentTier(plan) === tier)
    const [first, second] = plansInTier
    const operations = totalOf(plansInTier, (plan) => plan.operaciones)
    if (!first || !operations) return []
    const amount = totalOf(plansInTier, (plan) => plan.bruto_vendido)
    const label = t(tier.text)
    // The server cannot filter by some of these groups. If such a group has several plans, filter by its first plan,
    // and show that plan's name on the filter.
    const clave = second ? tier.groupFilter : first.clave
    const drill = clave === null ? { clave: first.clave, nombre: first.nombre } : { clave, nombre: label }
    const figures = { operations, ticket: averageOf(amount, operations), share: percentOf(amount, totalSold) ?? 0 }
    return { label, color: tier.color, drill, ...figures }
  })
}
