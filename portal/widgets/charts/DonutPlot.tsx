import { Pie, PieChart, Tooltip } from 'recharts'
import type { ValueFormat } from '../valueFormats.ts'
import type { PlotSize } from './ChartFrame.tsx'
import { ChartTooltip } from './ChartTooltip.tsx'
import { TOOLTIP } from './chartDefaults.ts'
import { chartColors } from './colors.ts'

type Slice = { name: string; size: number; amount: number; fill?: string; index: number }

type Props = PlotSize & { slices: Slice[]; fmt: ValueFormat; onPick?: (index: number) => void }

/** The ring of a donut chart. Not focusable, because the legend has the same information and actions. */
export function DonutPlot({ slices, fmt, onPick, width, height }: Props) {
  return (
    <div role="img" aria-label={slices.map(({ name, amount }) => `${name}: ${fmt(amount)}`).join(', ')}>
      <PieChart width={width} height={height} accessibilityLayer={false}>
        <Pie
          data={slices}
          dataKey="size"
          innerRadius="77%"
          outerRadius="95%"
          startAngle={90}
          endAngle={-270}
          paddingAngle={slices.length > 1 ? 4 : 0}
          cornerRadius={5}
          stroke={chartColors.surface}
          strokeWidth={2}
          isAnimationActive={false}
          rootTabIndex={-1}
          cursor={onPick && 'pointer'}
          onClick={(_, index) => slices[index] && onPick?.(slices[index].index)}
        />
        <Tooltip
          {...TOOLTIP}
          content={({ active, payload }) => (
            <ChartTooltip
              active={active}
              payload={payload.map((entry) => ({ ...entry, value: entry.payload.amount }))}
              fmt={fmt}
            />
          )}
        />
      </PieChart>
    </div>
  )
}
