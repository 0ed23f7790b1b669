import { Bar, BarChart, CartesianGrid, Tooltip, XAxis, YAxis } from 'recharts'
import type { BudgetMonth } from '#core/api/objectRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { PlotSize } from '../charts/ChartFrame.tsx'
import { ChartTooltip } from '../charts/ChartTooltip.tsx'
import {
  BAND_CURSOR,
  CATEGORY_AXIS,
  COLUMN_CORNERS,
  GRID,
  labelInterval,
  PLOT_MARGIN,
  TOOLTIP,
  VALUE_AXIS,
} from '../charts/furniture.ts'

type Props = PlotSize & {
  months: Array<BudgetMonth & { label: string }>
  series: Array<{ key: string; name: string; colour: string }>
}

export function BudgetPlot({ months, series, ...size }: Props) {
  const labels = months.map(({ label }) => label)
  return (
    <BarChart
      {...size}
      aria-label={series.map(({ name }) => name).join(' · ')}
      data={months}
      margin={PLOT_MARGIN}
      barGap={2}
      barCategoryGap="22%"
    >
      <CartesianGrid {...GRID} />
      <XAxis {...CATEGORY_AXIS} dataKey="label" interval={labelInterval(labels, size.width - VALUE_AXIS.width)} />
      <YAxis {...VALUE_AXIS} />
      <Tooltip {...TOOLTIP} cursor={BAND_CURSOR} content={<ChartTooltip fmt={(amount) => formatMoney(amount)} />} />
      {series.map(({ key, name, colour }) => (
        <Bar
          key={key}
          dataKey={key}
          name={name}
          fill={colour}
          maxBarSize={30}
          radius={COLUMN_CORNERS}
          isAnimationActive={false}
        />
      ))}
    </BarChart>
  )
}
