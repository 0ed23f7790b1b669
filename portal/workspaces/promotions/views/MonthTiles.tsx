/*
 * Shows one tile per month with its sales, a bar and the number of operations, plus cost and rate
 * if the user may see them. An empty list gives a message instead of a grid.
 */
import type { PromotionMonthRow } from '#core/api/promotionRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { MonthTileGrid } from '#workspaces/shared/analytics/figures/MonthTileGrid.tsx'
import { formatCost, usePromotionsTexts } from '../promotionsTexts.ts'
import { monthBarPercent } from '../shares.ts'

export function MonthTiles({ months, seesCosts }: { months: PromotionMonthRow[]; seesCosts: boolean }) {
  const t = usePromotionsTexts()
  if (!months.length) return <EmptyState>{t('promo.no_months')}</EmptyState>
  // The bar gets the whole list as well as its own month, because all bars share one scale. With
  // sales of 800 and 400 and no cost above 200, the bars fill 100 and 50 percent.
  return (
    <MonthTileGrid months={months} amountOf={({ bruto }) => formatMoney(bruto)}>
      {(month) => (
        <>
          {seesCosts && <span>{t('promo.month_cost', { amount: formatCost(month.costo_total) })}</span>}
          <div className="my-1.5 h-1.5 rounded-full bg-ink/7 [print-color-adjust:exact]">
            <div style={{ width: `${monthBarPercent(month, months)}%` }} className="h-full rounded-full bg-accent" />
          </div>
          <div className="flex justify-between gap-2">
            {t('promo.month_ops', { n: formatNumber(month.operaciones) })}
            {seesCosts && <span>{formatPercent(month.alicuota_efectiva, 1)}</span>}
          </div>
        </>
      )}
    </MonthTileGrid>
  )
}
