import type { PromotionMonthRow } from '#core/api/promotionRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { monthLabel } from '#locale/months.ts'
import { formatCost, usePromotionsTexts } from '../promotionsTexts.ts'
import { monthWidth } from '../shares.ts'

export function MonthTiles({ months, seesCosts }: { months: PromotionMonthRow[]; seesCosts: boolean }) {
  const t = usePromotionsTexts()
  if (!months.length) return <EmptyState>{t('promo.no_months')}</EmptyState>
  return (
    <ul className="grid @5xl:grid-cols-6 @xl:grid-cols-3 grid-cols-2 gap-2 p-3">
      {months.map((month) => (
        <li
          key={month.mes}
          className="grid content-start gap-0.5 rounded-control border px-3 py-2.5 text-caption text-muted tabular-nums"
        >
          {monthLabel(month.mes)}
          <span className="figures font-semibold text-card text-ink">{formatMoney(month.bruto)}</span>
          {seesCosts && <span>{t('promo.month_cost', { amount: formatCost(month.costo_total) })}</span>}
          <div className="my-1.5 h-1.5 rounded-full bg-ink/7 [print-color-adjust:exact]">
            <div style={{ width: `${monthWidth(month, months)}%` }} className="h-full rounded-full bg-accent" />
          </div>
          <div className="flex justify-between gap-2">
            {t('promo.month_ops', { n: formatNumber(month.operaciones) })}
            {seesCosts && <span>{formatPercent(month.alicuota_efectiva, 1)}</span>}
          </div>
        </li>
      ))}
    </ul>
  )
}
