import type { AreaRevealShapeProps } from 'recharts'

type Props = Pick<AreaRevealShapeProps, 'points' | 'baseLine' | 'fillOpacity'> & {
  fill?: string
  /** The distance between two keys on the axis, in pixels. */
  step: number
  /** The number of columns side by side at each key: one for each series that is not stacked. */
  columnsPerKey: number
  /** The index of this series among the columns of the same key. */
  columnIndex: number
}

const COLUMN_SHARE = 0.75
/**
 * If `step` is smaller than this, the columns have no gaps. A gap would be narrower than a pixel, and only make the
 * color paler.
 */
const MIN_STEP_WITH_GAPS = 3

/**
 * Renders all columns of a series as a single path. Used as the `shape` of an `Area`, which provides the points. The
 * chart library's `Bar` would create several components for each column, and freeze the page if there is one for each
 * day of a year.
 */
export function ThinColumns({ points = [], baseLine, fill, fillOpacity, step, columnIndex, columnsPerKey }: Props) {
  const width = (step < MIN_STEP_WITH_GAPS ? step : step * COLUMN_SHARE) / columnsPerKey
  const outlines = points.map(({ x, y }, index) => {
    const bottom = typeof baseLine === 'number' ? baseLine : baseLine?.[index]?.y
    if (x == null || y == null || bottom == null) return ''
    return `M${x + (columnIndex - columnsPerKey / 2) * width},${bottom}V${y}h${width}V${bottom}Z`
  })
  return <path data-columns="" d={outlines.join('')} fill={fill} fillOpacity={fillOpacity} />
}
