import { Bar } from 'recharts'
import type { BudgetMonth } from '#core/api/objectRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { PlotSize } from '../charts/ChartFrame.tsx'
import { ChartTooltip } from '../charts/ChartTooltip.tsx'
import { ColumnsPlot } from '../charts/ColumnsPlot.tsx'
import { COLUMN } from '../charts/furniture.ts'

type Props = PlotSize & {
  months: Array<BudgetMonth & { label: string }>
  series: Array<{ key: string; name: string; colour: string }>
}

export function BudgetPlot({ months, series, ...size }: Props) {
  return (
    <ColumnsPlot
      {...size}
      title={series.map(({ name }) => name).join(' · ')}
      rows={months}
      barGap={2}
      barCategoryGap="22%"
      tooltip={<ChartTooltip fmt={(amount) => formatMoney(amount)} />}
    >
      {series.map(({ key, name, colour }) => (
        <Bar {...COLUMN} key={key} dataKey={key} name={name} fill={colour} maxBarSize={30} />
      ))}
    </ColumnsPlot>
  )
}
