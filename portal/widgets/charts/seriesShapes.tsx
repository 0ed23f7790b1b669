import { Area, Bar, Line } from 'recharts'
import { COLUMN_CORNERS, MARKED_DOT } from './furniture.ts'
import { isolatedDot } from './marks.tsx'
import type { SeriesModel } from './seriesModel.ts'
import { ThinColumns } from './ThinColumns.tsx'

/** Columns below this width have no rounded corners, and are drawn as one path because there are many. */
export const NARROW_COLUMN = 8

/** Renders one series of a `SeriesPlot`. `step` is the width of one key along the axis. */
export function renderSeries(
  each: SeriesModel['visible'][number],
  { stacked, visible, widestColumn }: SeriesModel,
  step: number,
) {
  const { field, name, colour, texture, faded, strokeWidth } = each
  const common = { dataKey: field, name, isAnimationActive: false }
  const stackId = stacked ? 'all' : undefined
  const column = { ...common, className: texture, stackId, fill: colour, fillOpacity: faded ? 0.4 : 1 }
  if (each.shape === 'columnas' && step < NARROW_COLUMN) {
    const beside = stacked ? [each] : visible.filter(({ shape }) => shape === 'columnas')
    const shape = <ThinColumns step={step} lane={beside.indexOf(each)} lanes={beside.length} />
    return <Area key={field} {...column} stroke={colour} activeDot={false} shape={shape} />
  }
  if (each.shape === 'columnas') {
    const radius = stacked && each !== visible.at(-1) ? 0 : COLUMN_CORNERS
    return <Bar key={field} {...column} maxBarSize={widestColumn} radius={radius} />
  }
  const line = {
    ...common,
    stroke: colour,
    strokeWidth,
    strokeDasharray: each.dash,
    strokeOpacity: faded ? 0.5 : 1,
    dot: isolatedDot(each),
    activeDot: MARKED_DOT,
  }
  if (each.shape === 'area') return <Area key={field} {...line} stackId={stackId} fill={colour} fillOpacity={0.09} />
  return <Line key={field} {...line} />
}
