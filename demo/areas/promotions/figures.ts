// The costs of promoted sales. The total is the financing cost with its VAT. It does not contain the charge for a
// campaign.
import type { PromotedSaleRow, PromotionCosts, PromotionTotals } from '#core/api/promotionRecords.ts'
import { sumGrossCents } from '../../company/money/calculations.ts'
import { VAT_BP } from '../../company/money/concepts.ts'
import type { CardSale } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { installmentPlanName, maySeeCosts, percent } from '../cardSales/figures.ts'

/** In percentage points. */
const TOLERANCE = 0.05

export const financingCostCents = (sale: CardSale) => sale.financingCents + sale.financingVatCents

export const hasFinancingCost = (sale: CardSale) => sale.financingCents > 0
export const isInCampaign = (sale: CardSale) => sale.campaignCents !== null

/**
 * Returns the financing cost as a percentage of the sales. Ignores sales whose cost was not reported, which would make
 * a plan look cheaper.
 */
export const financingRate = (sales: CardSale[]) =>
  percent(sumOf(sales, financingCostCents), sumGrossCents(sales.filter(hasFinancingCost)))

/** Returns the plan's official rate, including VAT. Nearly every sale is charged at this rate. */
const officialRate = ({ planRateBp }: CardSale) => (planRateBp * (10_000 + VAT_BP)) / 1_000_000

export const hasUnusualFinancingRate = (sale: CardSale) =>
  hasFinancingCost(sale) && Math.abs((financingRate([sale]) ?? 0) - officialRate(sale)) > TOLERANCE
export const centsAboveOfficialRate = (sale: CardSale) =>
  financingCostCents(sale) - (sale.grossCents * officialRate(sale)) / 100

/** Returns the figure, or null if the user may not see costs. */
export const hideCostWithoutPermission = (scope: Scope, figure: number | null) => (maySeeCosts(scope) ? figure : null)

/** Returns the sum of a cost. Null if nothing was charged, or if the user may not see costs. */
export const sumVisibleCost = (scope: Scope, sales: CardSale[], centsOf: (sale: CardSale) => number) =>
  hideCostWithoutPermission(scope, centsToUnits(sumOf(sales, centsOf)) || null)

export const campaignCharge = (scope: Scope, sales: CardSale[]) =>
  sumVisibleCost(scope, sales, (sale) => sale.campaignCents ?? 0)

const promotionCosts = (scope: Scope, sales: CardSale[]): PromotionCosts => ({
  costo_financiero: sumVisibleCost(scope, sales, (sale) => sale.financingCents),
  iva_costo_financiero: sumVisibleCost(scope, sales, (sale) => sale.financingVatCents),
  // None of the sample's processors charges a direct fee.
  tasa_directa: null,
  costo_total: sumVisibleCost(scope, sales, financingCostCents),
  alicuota_efectiva: hideCostWithoutPermission(scope, financingRate(sales)),
})

export const promotionTotals = (scope: Scope, sales: CardSale[]): PromotionTotals => ({
  bruto: centsToUnits(sumGrossCents(sales)),
  operaciones: sales.length,
  ...promotionCosts(scope, sales),
})

export const installmentPlanFields = (sale: CardSale) => ({
  plataforma_nombre: sale.terminal.processor.name,
  plan_nombre: installmentPlanName(sale),
  tarjeta: sale.terminal.card,
  cuotas: sale.installments,
  tasa_plan: sale.planRateBp / 100,
})

export const promotedSaleRow = (scope: Scope, sale: CardSale): PromotedSaleRow => ({
  ...installmentPlanFields(sale),
  ...promotionCosts(scope, [sale]),
  platform: sale.terminal.processor.platform,
  ext_id: sale.id,
  fecha: sale.date,
  cupon: sale.coupon,
  comercio: sale.terminal.store.name,
  bruto: centsToUnits(sale.grossCents),
  iva_tasa_directa: null,
  atipico: hasUnusualFinancingRate(sale),
  campana: isInCampaign(sale),
  alicuota_habitual: hideCostWithoutPermission(scope, officialRate(sale) || null),
})
