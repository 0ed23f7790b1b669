/*
 * Shows one tile for each month with its net, gross, number of payouts and, for users who may see
 * taxes, the effective rate. The bars are scaled to the month with the highest net, so they
 * compare months and do not show progress towards a goal.
 */
import { joinWithDots } from '#base/text.ts'
import type { PayoutMonthTotals } from '#core/api/collectionRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { monthLabel } from '#locale/months.ts'
import { MonthTileGrid } from '../../shared/analytics/figures/MonthTileGrid.tsx'
import { useCollectionsTexts } from '../collectionsTexts.ts'

const MIN_BAR = 6

export function MonthTiles({ months, seesTaxes }: { months: PayoutMonthTotals[]; seesTaxes: boolean }) {
  const t = useCollectionsTexts()
  if (!months.length) return <EmptyState>{t('collections.no_months')}</EmptyState>
  // The lower limit of 1 avoids a division by zero when no month has a positive net. With nets of
  // 4000, 1000 and 100, the bars get 100, 25 and, instead of 3, the minimum of 6. A missing net
  // also gets 6.
  const top = Math.max(1, ...months.map(({ neto }) => neto ?? 0))
  return (
    <MonthTileGrid months={months} amountOf={({ neto }) => formatMoney(neto)}>
      {({ mes, neto, bruto, liquidaciones, alicuota_efectiva: rate }) => (
        <>
          <div>{t('collections.month_gross', { amount: formatMoney(bruto) })}</div>
          <ProgressBar
            tone="ok"
            label={monthLabel(mes)}
            valueText={formatMoney(neto)}
            done={Math.max(MIN_BAR, Math.round(((neto ?? 0) / top) * 100))}
            className="my-1.5"
          />
          <span>
            {joinWithDots(
              t('collections.month_count', { n: formatNumber(liquidaciones) }),
              seesTaxes && rate != null && t('collections.month_rate', { rate: formatPercent(rate, 1) }),
            )}
          </span>
        </>
      )}
    </MonthTileGrid>
  )
}
