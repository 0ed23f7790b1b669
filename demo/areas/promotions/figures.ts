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
export const rateOf = (sales: CardSale[]) => percent(sumOf(sales, costCents), sumGrossCents(sales.filter(hasCost)))

/** Returns the plan's official rate with VAT, which nearly every sale is charged. */
const usualRate = ({ planRateBp }: CardSale) => (planRateBp * (10_000 + VAT_BP)) / 1_000_000

export const isOutlier = (sale: CardSale) =>
  hasCost(sale) && Math.abs((rateOf([sale]) ?? 0) - usualRate(sale)) > TOLERANCE
export const excessCents = (sale: CardSale) => costCents(sale) - (sale.grossCents * usualRate(sale)) / 100

/** Returns null if the user may not see costs. */
export const guarded = (scope: Scope, figure: number | null) => (seesCosts(scope) ? figure : null)

/** Also returns null if nothing was charged. */
export const charged = (scope: Scope, sales: CardSale[], centsOf: (sale: CardSale) => number) =>
  guarded(scope, centsToUnits(sumOf(sales, centsOf)) || null)

export const campaignCharge = (scope: Scope, sales: CardSale[]) =>
  charged(scope, sales, (sale) => sale.campaignCents ?? 0)

const costsOf = (scope: Scope, sales: CardSale[]): PromotionCosts => ({
  costo_financiero: charged(scope, sales, (sale) => sale.financingCents),
  iva_costo_financiero: charged(scope, sales, (sale) => sale.financingVatCents),
  // None of the sample's processors charges a direct fee.
  tasa_directa: null,
  costo_total: charged(scope, sales, costCents),
  alicuota_efectiva: guarded(scope, rateOf(sales)),
})

export const totalsOf = (scope: Scope, sales: CardSale[]): PromotionTotals => ({
  bruto: centsToUnits(sumGrossCents(sales)),
  operaciones: sales.length,
  ...costsOf(scope, sales),
})

export const planOf = (sale: CardSale) => ({
  plataforma_nombre: sale.terminal.processor.name,
  plan_nombre: planName(sale),
  tarjeta: sale.terminal.card,
  cuotas: sale.instalments,
  tasa_plan: sale.planRateBp / 100,
})

export const operationRow = (scope: Scope, sale: CardSale): PromotedSaleRow => ({
  ...planOf(sale),
  ...costsOf(scope, [sale]),
  platform: sale.terminal.processor.platform,
  ext_id: sale.id,
  fecha: sale.date,
  cupon: sale.coupon,
  comercio: sale.terminal.store.name,
  bruto: centsToUnits(sale.grossCents),
  iva_tasa_directa: null,
  atipico: isOutlier(sale),
  campana: inCampaign(sale),
  alicuota_habitual: guarded(scope, usualRate(sale) || null),
})
