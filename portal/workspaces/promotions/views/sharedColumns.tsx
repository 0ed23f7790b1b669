import type { Figure } from '#core/api/analyticRecords.ts'
import type { PromotionTotals } from '#core/api/promotionRecords.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { magnitudeOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import type { BreakdownColumn } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { formatCost, type PromotionsTexts } from '../promotionsTexts.ts'

/** The width in pixels from which all nine columns fit. */
export const MIN_WIDTH_WITH_COSTS = 940

const costColumn = (
  key: string,
  header: string,
  costOf: (row: PromotionTotals) => Figure,
): BreakdownColumn<PromotionTotals> => ({
  key,
  header,
  render: (row) => formatCost(costOf(row)),
})

/** Returns the columns that plans and breakdowns share: the parts of the cost, and the total cost. */
export const costColumns = (t: PromotionsTexts, financingHead: string): Array<BreakdownColumn<PromotionTotals>> => [
  costColumn('cf', financingHead, (row) => row.costo_financiero),
  costColumn('iva', t('promo.head_vat'), (row) => row.iva_costo_financiero),
  costColumn('td', t('promo.head_fee'), (row) => row.tasa_directa),
  {
    ...costColumn('costo', t('promo.head_cost'), (row) => row.costo_total),
    main: true,
    sort: (row) => magnitudeOf(row.costo_total),
    render: (row) => <span className="font-semibold">{formatCost(row.costo_total)}</span>,
  },
]

export const countColumn = (t: PromotionsTexts): BreakdownColumn<PromotionTotals> => ({
  key: 'ops',
  header: t('promo.head_ops'),
  render: (row) => formatNumber(row.operaciones),
  fold: { into: 'bruto', text: (row) => t('promo.ops', { n: formatNumber(row.operaciones) }) },
})
