import type { AreaRevealShapeProps } from 'recharts'

type Props = Pick<AreaRevealShapeProps, 'points' | 'baseLine' | 'fillOpacity'> & {
  fill?: string
  /** The room of one key along the axis. */
  step: number
  /** Which of the columns that share a key these are, and how many stand there side by side. */
  lane: number
  lanes: number
}

const FILLED = 0.75
/** Under this step a gap is less than a pixel, and would only wash the colour out. */
const GAPS_FROM = 3

/**
 * All the columns of a series as one path, from the points of an `Area`. The library's `Bar` makes several components
 * of each column, and a year of days would keep the page from answering.
 */
export function ThinColumns({ points = [], baseLine, fill, fillOpacity, step, lane, lanes }: Props) {
  const width = (step < GAPS_FROM ? step : step * FILLED) / lanes
  const outlines = points.map(({ x, y }, index) => {
    const foot = typeof baseLine === 'number' ? baseLine : baseLine?.[index]?.y
    if (x == null || y == null || foot == null) return ''
    return `M${x + (lane - lanes / 2) * width},${foot}V${y}h${width}V${foot}Z`
  })
  return <path data-columns="" d={outlines.join('')} fill={fill} fillOpacity={fillOpacity} />
}
