import { Area, Bar, Line } from 'recharts'
import type { SeriesModel } from './buildSeriesModel.ts'
import { COLUMN_CORNERS, MARKED_DOT } from './chartDefaults.ts'
import { createIsolatedDotRenderer } from './marks.tsx'
import { ThinColumns } from './ThinColumns.tsx'

/**
 * If the distance between two keys is smaller than this, in pixels, all columns of a series render as a single path
 * (`ThinColumns`).
 */
export const NARROW_COLUMN = 8

/** Renders one series of a `SeriesPlot`. `step` is the distance between two keys on the axis, in pixels. */
export function renderSeries(
  series: SeriesModel['visible'][number],
  { stacked, visible, maxColumnWidth }: SeriesModel,
  step: number,
) {
  const { field, name, color, faded, strokeWidth } = series
  const common = { dataKey: field, name, isAnimationActive: false }
  const stackId = stacked ? 'all' : undefined
  const column = { ...common, stackId, fill: color, fillOpacity: faded ? 0.4 : 1 }
  if (series.shape === 'columnas' && step < NARROW_COLUMN) {
    const adjacentSeries = stacked ? [series] : visible.filter(({ shape }) => shape === 'columnas')
    const shape = (
      <ThinColumns step={step} columnIndex={adjacentSeries.indexOf(series)} columnsPerKey={adjacentSeries.length} />
    )
    return <Area key={field} {...column} stroke={color} activeDot={false} shape={shape} />
  }
  if (series.shape === 'columnas') {
    const radius = stacked && series !== visible.at(-1) ? 0 : COLUMN_CORNERS
    return <Bar key={field} {...column} maxBarSize={maxColumnWidth} radius={radius} />
  }
  const line = {
    ...common,
    stroke: color,
    strokeWidth,
    strokeOpacity: faded ? 0.5 : 1,
    dot: createIsolatedDotRenderer(series),
    activeDot: MARKED_DOT,
  }
  if (series.shape === 'area') return <Area key={field} {...line} stackId={stackId} fill={color} fillOpacity={0.09} />
  return <Line key={field} {...line} />
}
