import { Bar } from 'recharts'
import type { BudgetMonth } from '#core/api/objectRecords.ts'
import type { PlotSize } from '../charts/ChartFrame.tsx'
import { ChartTooltip } from '../charts/ChartTooltip.tsx'
import { ColumnsPlot } from '../charts/ColumnsPlot.tsx'
import { COLUMN_PROPS } from '../charts/chartDefaults.ts'
import type { ValueFormat } from '../valueFormats.ts'

type Props = PlotSize & {
  months: Array<BudgetMonth & { label: string }>
  series: Array<{ key: string; name: string; color: string }>
  money: ValueFormat
}

export function BudgetPlot({ months, series, money, ...size }: Props) {
  return (
    <ColumnsPlot
      {...size}
      title={series.map(({ name }) => name).join(' · ')}
      rows={months}
      barGap={2}
      barCategoryGap="11%"
      tooltip={<ChartTooltip fmt={money} />}
    >
      {series.map(({ key, name, color }) => (
        <Bar {...COLUMN_PROPS} key={key} dataKey={key} name={name} fill={color} maxBarSize={30} />
      ))}
    </ColumnsPlot>
  )
}
