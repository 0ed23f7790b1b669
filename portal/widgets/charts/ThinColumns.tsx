import type { AreaRevealShapeProps } from 'recharts'

type Props = Pick<AreaRevealShapeProps, 'points' | 'baseLine' | 'fillOpacity'> & {
  fill?: string
  /** The width of one key along the axis. */
  step: number
  /** The position of these columns among the `lanes` that stand side by side at each key. */
  lane: number
  lanes: number
}

const COLUMN_SHARE = 0.75
/** Below this step, a gap is narrower than a pixel and would only make the colour paler. */
const MIN_STEP_WITH_GAPS = 3

/**
 * Draws all columns of a series as one path, from the points of an `Area`. The chart library's `Bar` creates several
 * components per column, and a year of days would freeze the page.
 */
export function ThinColumns({ points = [], baseLine, fill, fillOpacity, step, lane, lanes }: Props) {
  const width = (step < MIN_STEP_WITH_GAPS ? step : step * COLUMN_SHARE) / lanes
  const outlines = points.map(({ x, y }, index) => {
    const bottom = typeof baseLine === 'number' ? baseLine : baseLine?.[index]?.y
    if (x == null || y == null || bottom == null) return ''
    return `M${x + (lane - lanes / 2) * width},${bottom}V${y}h${width}V${bottom}Z`
  })
  return <path data-columns="" d={outlines.join('')} fill={fill} fillOpacity={fillOpacity} />
}
