/*
 * Draws the total value per day as an area chart under a title and a button that hides or shows
 * it. Whether it is shown is decided by the parent, which passes in `shown` and `toggle`. Without
 * valuations, or with the chart hidden, a notice takes its place and the series is not prepared at
 * all.
 */
import { useMemo } from 'react'
import type { InvestmentsWorkspaceData } from '#core/api/investmentRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { CardTitle } from '#core/ui/Card.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { Units } from '#locale/money.ts'
import { SeriesChart } from '#widgets/charts/SeriesChart.tsx'
import type { ChartVisibility } from '../../shared/analytics/figures/useChartVisibility.ts'
import { useInvestmentTexts } from './investmentLabels.ts'

type Props = { data: InvestmentsWorkspaceData }

function DailyValues({ data: { evolucion, moneda_activa: currency } }: Props) {
  const t = useInvestmentTexts()
  // `days` and `totals` come from the same list in the same order, so each date stays with its
  // amount. Both are memoized to give the chart the same arrays until `evolucion` changes.
  const days = useMemo(() => evolucion.map(({ fecha }) => formatDate(fecha)), [evolucion])
  const totals = useMemo(() => evolucion.map(({ total }) => total), [evolucion])
  const money = (amount?: Units | null) => formatMoney(amount, currency)
  // Describes the chart in words for screen readers. It takes the ends of the list, so `evolucion`
  // must arrive from the oldest day to the newest.
  const firstAndLastDay = {
    from: days[0] ?? '',
    to: days.at(-1) ?? '',
    first: money(totals[0]),
    last: money(totals.at(-1)),
  }
  return (
    <>
      <p className="sr-only">{t('invest.chart_in_words', firstAndLastDay)}</p>
      <SeriesChart
        kind="area"
        xs={days}
        series={[{ nombre: t('invest.series'), valores: totals }]}
        fmt={money}
        visual={{ altura: 288 }}
      />
    </>
  )
}

export function ValuationChart({ data, shown, toggle }: Props & ChartVisibility) {
  const t = useInvestmentTexts()
  // Missing valuations come first: an empty list says so even when the chart is hidden. With
  // valuations and `shown` true, this is false and the chart is drawn.
  const notice = data.evolucion.length ? !shown && t('invest.chart_hidden') : t('invest.no_valuations')
  return (
    <div className="grid grid-cols-1 gap-2 @lg:px-4.5 px-3 pt-3 pb-4">
      <div className="flex items-center justify-between gap-3">
        <CardTitle as="h2" className="whitespace-normal">
          {t('invest.chart_title', { currency: data.moneda_activa })}
        </CardTitle>
        <ActionButton type="button" onClick={toggle} className="print:hidden">
          {t(shown ? 'invest.hide_chart' : 'invest.show_chart')}
        </ActionButton>
      </div>
      {notice ? <EmptyState>{notice}</EmptyState> : <DailyValues data={data} />}
    </div>
  )
}
