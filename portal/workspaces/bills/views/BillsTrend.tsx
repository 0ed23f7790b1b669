import type { BillMonthTotals } from '#core/api/billRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { MonthTileGrid } from '#workspaces/shared/analytics/figures/MonthTileGrid.tsx'
import { SplitBar } from '#workspaces/shared/analytics/figures/SplitBar.tsx'
import { useBillsTexts } from '../billsTexts.ts'

export function BillsTrend({ months }: { months: BillMonthTotals[] }) {
  const t = useBillsTexts()
  if (!months.length) return <EmptyState>{t('bills.no_months')}</EmptyState>

  // Use one scale for all months, so that their bars are comparable.
  const scale = Math.max(1, ...months.map(({ facturado }) => facturado ?? 0))
  const createBarPart = (month: BillMonthTotals, key: 'pagadas' | 'pendiente', label: string, color: string) => ({
    color,
    tip: `${label}: ${formatMoney(month[key], month.moneda)}`,
    width: (month.facturado ?? 0) > 0 ? Math.round(((month[key] ?? 0) / scale) * 100) : 0,
  })

  return (
    <MonthTileGrid months={months} amountOf={({ facturado, moneda }) => formatMoney(facturado, moneda)}>
      {(month) => (
        <>
          <span>
            {t('bills.month_pending')}{' '}
            <b className="figures font-semibold text-ink">{formatMoney(month.pendiente, month.moneda)}</b>
          </span>
          <SplitBar
            parts={[
              createBarPart(month, 'pagadas', t('bills.paid'), 'bg-ok'),
              createBarPart(month, 'pendiente', t('bills.pending'), 'bg-warn'),
            ]}
            className="my-1.5"
          />
          {t('bills.month_count', { n: formatNumber(month.facturas) })}
        </>
      )}
    </MonthTileGrid>
  )
}
