import type { ChecksOfMonth } from '#core/api/checkRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { monthLabel } from '#locale/months.ts'
import { fixedAccent, toneColors } from '#widgets/charts/colors.ts'
import { SeriesChart } from '#widgets/charts/SeriesChart.tsx'
import type { ChartVisibility } from '#workspaces/shared/analytics/figures/useChartVisibility.ts'
import { BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { useCheckTexts } from '../checkLabels.ts'
import { ColoredAmount } from './groupTables.tsx'

const MAX_COLUMNS = 18

/** The segments of each month's bar in the chart, from bottom to top, and the amount columns of the table. */
const GROUPS = [
  { key: 'activos', className: 'text-fixed-accent', color: fixedAccent },
  { key: 'pendientes', className: 'text-warn', color: toneColors.amber },
  { key: 'pagados', className: 'text-ok', color: toneColors.green },
  { key: 'rechazados', className: 'text-bad', color: toneColors.red },
] as const

const positiveOrNull = (amount: number) => (amount > 0 ? amount : null)

export function ChecksByMonth({ months, chart }: { months: ChecksOfMonth[]; chart: ChartVisibility }) {
  const t = useCheckTexts()
  const rows = months.map((month) => ({ ...month, clave: month.mes, nombre: monthLabel(month.mes) }))
  const chartRows = rows.slice(-MAX_COLUMNS)
  return (
    <>
      <div className="grid grid-cols-1 gap-2 border-b @lg:px-4.5 p-3">
        <div className="flex items-center justify-between gap-3">
          <p className="font-semibold">{t('chk.by_month')}</p>
          <ActionButton type="button" onClick={chart.toggle} className="shrink-0 print:hidden">
            {t(chart.shown ? 'chk.hide_chart' : 'chk.show_chart')}
          </ActionButton>
        </div>
        {chart.shown && chartRows.length > 0 && (
          <SeriesChart
            kind="columnas"
            stacked
            xs={chartRows.map(({ nombre }) => nombre)}
            series={GROUPS.map(({ key }) => ({
              nombre: t(`chk.${key}`),
              valores: chartRows.map((row) => positiveOrNull(row[key])),
            }))}
            palette={GROUPS.map(({ color }) => color)}
            fmt={(amount) => formatMoney(amount ?? 0)}
            visual={{ altura: 256 }}
          />
        )}
      </div>
      <BreakdownTable
        label={t('chk.view_mensual')}
        rows={rows.toReversed()}
        fitsFrom={900}
        empty={t('chk.none')}
        columns={[
          {
            key: 'mes',
            header: t('an.month'),
            render: ({ nombre }) => <span className="whitespace-nowrap capitalize">{nombre}</span>,
          },
          ...GROUPS.map(({ key, className }) => ({
            key,
            header: t(`chk.${key}`),
            render: (month: ChecksOfMonth) => (
              <ColoredAmount value={positiveOrNull(month[key])} className={className} />
            ),
          })),
          { key: 'cantidad', header: t('chk.checks'), render: ({ cantidad }) => formatNumber(cantidad) },
          {
            key: 'total',
            header: t('chk.total'),
            main: true,
            render: ({ total }) => <ColoredAmount value={total ?? 0} className="font-semibold" />,
          },
        ]}
      />
    </>
  )
}
