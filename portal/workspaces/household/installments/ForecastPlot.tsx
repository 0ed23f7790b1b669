/*
 * Draws the instalment total of each month as a column, with the amounts in the given currency.
 */
import { Bar } from 'recharts'
import type { InstallmentForecastMonth } from '#core/api/personalFinanceRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { PlotSize } from '#widgets/charts/ChartFrame.tsx'
import { ChartTooltip } from '#widgets/charts/ChartTooltip.tsx'
import { ColumnsPlot } from '#widgets/charts/ColumnsPlot.tsx'
import { COLUMN_PROPS, SPANISH_TICK_PROPS } from '#widgets/charts/chartDefaults.ts'
import { chartColors } from '#widgets/charts/colors.ts'

type Props = PlotSize & { months: InstallmentForecastMonth[]; currency: string }

/**
 * `size` collects the remaining chart props and passes them on to `ColumnsPlot`.
 */
export function ForecastPlot({ months, currency, ...size }: Props) {
  // The axis and the tooltip work in currency units, not cents: 1250 becomes 12.5. `formatMoney`
  // therefore receives a value that is already divided.
  const rows = months.map(({ mes, totalCents }) => ({ label: mes, total: totalCents / 100 }))
  return (
    <ColumnsPlot
      {...size}
      title={`Cuotas por mes en ${currency}`}
      rows={rows}
      categoryAxis={{ interval: 'preserveEnd', minTickGap: 2 }}
      valueAxis={SPANISH_TICK_PROPS}
      tooltip={<ChartTooltip fmt={(sum) => formatMoney(sum, currency)} />}
    >
      <Bar {...COLUMN_PROPS} dataKey="total" name="Cuotas" fill={chartColors.accent} maxBarSize={36} />
    </ColumnsPlot>
  )
}
