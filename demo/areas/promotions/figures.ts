// The costs of promoted sales. The total is the financing with its VAT. The charge for a campaign is shown separately.
import type { PromotedSaleRow, PromotionCosts, PromotionTotals } from '#core/api/promotionRecords.ts'
import { sumGrossCents } from '../../company/money/calculations.ts'
import { VAT_BP } from '../../company/money/concepts.ts'
import type { CardSale } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { percent, planName, seesCosts } from '../cardSales/figures.ts'

/** In percentage points. */
const TOLERANCE = 0.05

export const costCents = (sale: CardSale) => sale.financingCents + sale.financingVatCents

export const hasCost = (sale: CardSale) => sale.financingCents > 0
export const inCampaign = (sale: CardSale) => sale.campaignCents !== null

/** Returns the rate over the sales with a known cost. The others would make every plan look cheaper. */
export const financingRate = (sales: CardSale[]) =>
  percent(sumOf(sales, costCents), sumGrossCents(sales.filter(hasCost)))

/** Returns the plan's official rate with VAT, which nearly every sale is charged. */
const officialRate = ({ planRateBp }: CardSale) => (planRateBp * (10_000 + VAT_BP)) / 1_000_000

export const isOutlier = (sale: CardSale) =>
  hasCost(sale) && Math.abs((financingRate([sale]) ?? 0) - officialRate(sale)) > TOLERANCE
export const centsAboveOfficialRate = (sale: CardSale) => costCents(sale) - (sale.grossCents * officialRate(sale)) / 100

/** Returns the figure, or null if the user may not see costs. */
export const ifCostsVisible = (scope: Scope, figure: number | null) => (seesCosts(scope) ? figure : null)

/** Returns the sum of a cost. Null if nothing was charged, or if the user may not see costs. */
export const chargedAmount = (scope: Scope, sales: CardSale[], centsOf: (sale: CardSale) => number) =>
  ifCostsVisible(scope, centsToUnits(sumOf(sales, centsOf)) || null)

export const campaignCharge = (scope: Scope, sales: CardSale[]) =>
  chargedAmount(scope, sales, (sale) => sale.campaignCents ?? 0)

const promotionCosts = (scope: Scope, sales: CardSale[]): PromotionCosts => ({
  costo_financiero: chargedAmount(scope, sales, (sale) => sale.financingCents),
  iva_costo_financiero: chargedAmount(scope, sales, (sale) => sale.financingVatCents),
  // None of the sample's processors charges a direct fee.
  tasa_directa: null,
  costo_total: chargedAmount(scope, sales, costCents),
  alicuota_efectiva: ifCostsVisible(scope, financingRate(sales)),
})

export const promotionTotals = (scope: Scope, sales: CardSale[]): PromotionTotals => ({
  bruto: centsToUnits(sumGrossCents(sales)),
  operaciones: sales.length,
  ...promotionCosts(scope, sales),
})

export const planFields = (sale: CardSale) => ({
  plataforma_nombre: sale.terminal.processor.name,
  plan_nombre: planName(sale),
  tarjeta: sale.terminal.card,
  cuotas: sale.installments,
  tasa_plan: sale.planRateBp / 100,
})

export const operationRow = (scope: Scope, sale: CardSale): PromotedSaleRow => ({
  ...planFields(sale),
  ...promotionCosts(scope, [sale]),
  platform: sale.terminal.processor.platform,
  ext_id: sale.id,
  fecha: sale.date,
  cupon: sale.coupon,
  comercio: sale.terminal.store.name,
  bruto: centsToUnits(sale.grossCents),
  iva_tasa_directa: null,
  atipico: isOutlier(sale),
  campana: inCampaign(sale),
  alicuota_habitual: ifCostsVisible(scope, officialRate(sale) || null),
})
