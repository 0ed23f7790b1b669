import { joinFacts } from '#base/text.ts'
import type { PayoutMonthTotals } from '#core/api/collectionRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { monthLabel } from '#locale/months.ts'
import { useCollectionsTexts } from '../collectionsTexts.ts'

const LEAST_BAR = 6

export function MonthTiles({ months, seesTaxes }: { months: PayoutMonthTotals[]; seesTaxes: boolean }) {
  const t = useCollectionsTexts()
  if (!months.length) return <EmptyState>{t('collections.no_months')}</EmptyState>
  const top = Math.max(1, ...months.map(({ neto }) => neto ?? 0))
  return (
    <ul className="grid @6xl:grid-cols-6 @2xl:grid-cols-3 @md:grid-cols-2 gap-2.5 p-3">
      {months.map(({ mes, neto, bruto, liquidaciones, alicuota_efectiva: rate }) => (
        <li key={mes} className="rounded-control bg-soft p-3 text-caption text-muted tabular-nums">
          <div className="text-compact capitalize">{monthLabel(mes)}</div>
          <div className="figures text-heading text-ink">{formatMoney(neto)}</div>
          <div>{t('collections.month_gross', { amount: formatMoney(bruto) })}</div>
          <ProgressBar
            tone="ok"
            label={monthLabel(mes)}
            valueText={formatMoney(neto)}
            done={Math.max(LEAST_BAR, Math.round(((neto ?? 0) / top) * 100))}
            className="my-2"
          />
          {joinFacts(
            t('collections.month_count', { n: formatNumber(liquidaciones) }),
            seesTaxes && rate != null && t('collections.month_rate', { rate: formatPercent(rate, 1) }),
          )}
        </li>
      ))}
    </ul>
  )
}
