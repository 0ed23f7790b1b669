import type { ComponentProps, ReactNode } from 'react'
import { BarChart, CartesianGrid, Tooltip, XAxis, YAxis } from 'recharts'
import type { PlotSize } from './ChartFrame.tsx'
import {
  BAND_CURSOR,
  CATEGORY_AXIS,
  countLabelsToSkip,
  GRID,
  PLOT_MARGIN,
  TOOLTIP,
  VALUE_AXIS,
} from './chartDefaults.ts'

/** `barCategoryGap` is the space at each side of a category, so the gap between two categories is twice as wide. */
type Props = PlotSize &
  Pick<ComponentProps<typeof BarChart>, 'barGap' | 'barCategoryGap'> & {
    /** The accessible name. */
    title: string
    rows: Array<{ label: string }>
    /** Props that replace the defaults of `chartDefaults.ts`. */
    categoryAxis?: ComponentProps<typeof XAxis>
    valueAxis?: ComponentProps<typeof YAxis>
    tooltip: ComponentProps<typeof Tooltip>['content']
    /** A `<Bar {...COLUMN_PROPS} />` for each series. */
    children: ReactNode
  }

/**
 * Returns props for a `categoryAxis` that shows every label. In a narrow chart, the labels are smaller. In a very
 * narrow one, they are also rotated.
 */
export const propsToShowAllLabels = (width: number) => ({
  interval: 0,
  tick: { ...CATEGORY_AXIS.tick, fontSize: width < 390 ? 9 : 11 },
  ...(width < 300 && ({ angle: -45, textAnchor: 'end', height: 44 } as const)),
})

/** A chart with vertical columns, and its grid, axes and tooltip. */
export function ColumnsPlot({ title, rows, categoryAxis, valueAxis, tooltip, children, ...chart }: Props) {
  const labels = rows.map(({ label }) => label)
  const interval = countLabelsToSkip(labels, chart.width - VALUE_AXIS.width)
  return (
    <BarChart {...chart} aria-label={title} data={rows} margin={PLOT_MARGIN}>
      <CartesianGrid {...GRID} />
      <XAxis {...CATEGORY_AXIS} dataKey="label" interval={interval} {...categoryAxis} />
      <YAxis {...VALUE_AXIS} {...valueAxis} />
      <Tooltip {...TOOLTIP} cursor={BAND_CURSOR} content={tooltip} />
      {children}
    </BarChart>
  )
}
