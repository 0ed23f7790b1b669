/*
 * Draws the forecast instalment totals as a bar chart with one column per month. Amounts are
 * converted from cents once, before the chart sees them, so the axis ticks and the tooltip format
 * the same number: the ticks in compact notation, the tooltip as money in `currency`.
 */
import { Bar, BarChart, CartesianGrid, Tooltip, XAxis, YAxis } from 'recharts'
import type { InstallmentForecastMonth } from '#core/api/personalFinanceRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { PlotSize } from '#widgets/charts/ChartFrame.tsx'
import { ChartTooltip } from '#widgets/charts/ChartTooltip.tsx'
import { chartColors } from '#widgets/charts/colours.ts'
import {
  BAND_CURSOR,
  CATEGORY_AXIS,
  COLUMN_CORNERS,
  GRID,
  PLOT_MARGIN,
  TOOLTIP,
  VALUE_AXIS,
} from '#widgets/charts/furniture.ts'

/** In Spanish like the rest of the screen, whatever the region. */
const COMPACT = new Intl.NumberFormat('es-AR', { notation: 'compact', maximumFractionDigits: 1 })

type Props = PlotSize & { months: InstallmentForecastMonth[]; currency: string }

export function ForecastPlot({ months, currency, ...size }: Props) {
  // Recharts plots the number as given, so 1250000 cents becomes a column of 12500. `mes` passes
  // through unchanged as the category on the X axis.
  const rows = months.map(({ mes, totalCents }) => ({ mes, total: totalCents / 100 }))
  return (
    <BarChart aria-label={`Cuotas por mes en ${currency}`} {...size} data={rows} margin={PLOT_MARGIN}>
      <CartesianGrid {...GRID} />
      <XAxis {...CATEGORY_AXIS} dataKey="mes" minTickGap={2} />
      <YAxis {...VALUE_AXIS} tickFormatter={COMPACT.format} />
      <Tooltip {...TOOLTIP} cursor={BAND_CURSOR} content={<ChartTooltip fmt={(sum) => formatMoney(sum, currency)} />} />
      <Bar
        dataKey="total"
        name="Cuotas"
        fill={chartColors.accent}
        maxBarSize={36}
        radius={COLUMN_CORNERS}
        isAnimationActive={false}
      />
    </BarChart>
  )
}
