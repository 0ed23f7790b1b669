import type { Amount } from '#core/api/widgetRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { chartColors } from './colors.ts'

type Position = { x: number; y: number }

/** Returns the SVG path of a smooth line. At a peak or low, the line is flat, so that it never rises above the peak. */
function smoothCurvePath(positions: Position[]): string {
  const slopes = positions.map(({ y }, index) => {
    const [before, after] = [y - (positions[index - 1]?.y ?? y), (positions[index + 1]?.y ?? y) - y]
    return before * after > 0 ? (2 * before * after) / (before + after) : 0
  })
  const pieces = positions.map(({ x, y }, index) => {
    const from = positions[index - 1]
    if (!from) return `M${x} ${y}`
    const third = (x - from.x) / 3
    return `C${from.x + third} ${from.y + (slopes[index - 1] ?? 0) / 3} ${x - third} ${y - (slopes[index] ?? 0) / 3} ${x} ${y}`
  })
  return pieces.join('')
}

type Props = {
  data: Array<{ valor: Amount }>
  tone?: string
  tall?: boolean
  /**
   * Whether negative amounts are losses: a growing loss makes the line fall. By default they are costs: a growing cost
   * makes the line rise.
   */
  negativeIsLoss?: boolean
}

/** A small trend line. Plain SVG, so that a page with many tiles does not have to wait for the chart library. */
export function Sparkline({ data, tone = chartColors.accent, tall, negativeIsLoss }: Props) {
  if (data.length < 2) return null
  const sign = !negativeIsLoss && data.every(({ valor }) => (valor ?? 0) <= 0) ? -1 : 1
  const values = data.flatMap(({ valor }) => (valor == null ? [] : sign * valor))
  const low = Math.min(...values)
  const span = Math.max(...values) - low || 1

  const segments: Position[][] = [[]]
  for (const [index, { valor }] of data.entries()) {
    if (valor == null) segments.push([])
    else segments.at(-1)?.push({ x: (index / (data.length - 1)) * 100, y: 80 - ((sign * valor - low) / span) * 70 })
  }
  const last = segments.at(-1)?.at(-1)

  return (
    <svg
      aria-hidden="true"
      style={{ color: tone }}
      className={classNames('w-full overflow-visible pr-1', tall ? 'h-28' : 'h-14')}
    >
      <svg aria-hidden="true" viewBox="0 0 100 100" preserveAspectRatio="none" className="overflow-visible">
        {segments.map(
          (run) =>
            run[0] && (
              <g key={run[0].x}>
                <path d={`${smoothCurvePath(run)}V100H${run[0].x}Z`} fill="currentColor" fillOpacity={0.06} />
                <path
                  d={smoothCurvePath(run)}
                  fill="none"
                  stroke="currentColor"
                  strokeWidth={1.8}
                  vectorEffect="non-scaling-stroke"
                />
              </g>
            ),
        )}
      </svg>
      {last && (
        <circle cx="100%" cy={`${last.y}%`} r={3} fill="currentColor" stroke={chartColors.surface} strokeWidth={1.5} />
      )}
    </svg>
  )
}
