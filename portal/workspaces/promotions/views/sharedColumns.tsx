import type { Figure } from '#core/api/analyticRecords.ts'
import type { PromotionTotals } from '#core/api/promotionRecords.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { magnitudeOrZero } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import type { BreakdownColumn } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { formatCost, type PromotionsTexts } from '../promotionsTexts.ts'

/** The table width (in pixels) from which all columns are shown without merging. */
export const MIN_WIDTH_WITH_COSTS = 940

const createCostColumn = (
  key: string,
  header: string,
  costOf: (row: PromotionTotals) => Figure,
): BreakdownColumn<PromotionTotals> => ({
  key,
  header,
  render: (row) => formatCost(costOf(row)),
})

/**
 * Returns the cost columns, which the tables of plans and of breakdowns share: the parts of the cost, and the total.
 */
export const createCostColumns = (
  t: PromotionsTexts,
  financingHead: string,
): Array<BreakdownColumn<PromotionTotals>> => [
  createCostColumn('cf', financingHead, (row) => row.costo_financiero),
  createCostColumn('iva', t('promo.head_vat'), (row) => row.iva_costo_financiero),
  createCostColumn('td', t('promo.head_fee'), (row) => row.tasa_directa),
  {
    ...createCostColumn('costo', t('promo.head_cost'), (row) => row.costo_total),
    main: true,
    sort: (row) => magnitudeOrZero(row.costo_total),
    render: (row) => <span className="font-semibold">{formatCost(row.costo_total)}</span>,
  },
]

export const createOperationCountColumn = (t: PromotionsTexts): BreakdownColumn<PromotionTotals> => ({
  key: 'ops',
  header: t('promo.head_ops'),
  render: (row) => formatNumber(row.operaciones),
  fold: { into: 'bruto', text: (row) => t('promo.ops', { n: formatNumber(row.operaciones) }) },
})
