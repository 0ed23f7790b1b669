import type { Figure, NamedGroup } from '#core/api/analyticRecords.ts'
import type { InstallmentPlanRow } from '#core/api/cardSaleRecords.ts'
import { averageOf, percentOf, totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { NOT_REPORTED } from '#workspaces/shared/analytics/tables/groupColumn.tsx'
import type { SalesTexts } from '../salesTexts.ts'

/** Paler than the green of single payments beside it, since a theme's accent may be green too. */
export const FINANCED_COLOUR = 'bg-accent/50'

/** `whole` is the server's word for all plans of a tier, where it has one. */
const TIERS = [
  { text: 'sales.tier_single', upTo: 1, colour: 'bg-ok', whole: 'contado' },
  { text: 'sales.tier_short', upTo: 3, colour: FINANCED_COLOUR, whole: null },
  { text: 'sales.tier_medium', upTo: 6, colour: 'bg-ink/60', whole: null },
  { text: 'sales.tier_long', upTo: Number.POSITIVE_INFINITY, colour: 'bg-warn texture-hatched', whole: null },
  { text: 'sales.tier_none', upTo: null, colour: 'bg-ink/20', whole: NOT_REPORTED },
] as const

export type Tier = {
  label: string
  colour: string
  operations: number
  ticket: Figure
  share: number
  drill: NamedGroup
}

const tierOf = ({ cuotas_num: instalments }: InstallmentPlanRow) =>
  TIERS.find(({ upTo }) => (instalments == null ? upTo === null : upTo !== null && instalments <= upTo))

/** The tiers that have sales, from single payments to the longest plans. */
export function tiersOf(plans: InstallmentPlanRow[], sold: Figure, t: SalesTexts): Tier[] {
  return TIERS.flatMap((tier) => {
    const own = plans.filter((plan) => tierOf(plan) === tier)
    const [first, second] = own
    const operations = totalOf(own, (plan) => plan.operaciones)
    if (!first || !operations) return []
    const amount = totalOf(own, (plan) => plan.bruto_vendido)
    const label = t(tier.text)
    // Where the server can filter by only one of several plans, the drill must not bear the whole tier's name.
    const clave = second ? tier.whole : first.clave
    const drill = clave === null ? { clave: first.clave, nombre: first.nombre } : { clave, nombre: label }
    const figures = { operations, ticket: averageOf(amount, operations), share: percentOf(amount, sold) ?? 0 }
    return { label, colour: tier.colour, drill, ...figures }
  })
}
