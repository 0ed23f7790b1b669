import type { Amount } from '#core/api/widgetRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { chartColors } from './colours.ts'

type Spot = { x: number; y: number }

/** Returns the path of a smooth line that never goes beyond its points: it is flat wherever the values turn. */
function curveThrough(spots: Spot[]): string {
  const slopes = spots.map(({ y }, index) => {
    const [before, after] = [y - (spots[index - 1]?.y ?? y), (spots[index + 1]?.y ?? y) - y]
    return before * after > 0 ? (2 * before * after) / (before + after) : 0
  })
  const pieces = spots.map(({ x, y }, index) => {
    const from = spots[index - 1]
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
   * Set it for results, where a growing loss must fall. Without it, negative amounts are costs, which rise as they
   * grow.
   */
  keepSigns?: boolean
}

/** A small trend line. It is plain SVG, so that a page of tiles does not wait for the chart library. */
export function Sparkline({ data, tone = chartColors.accent, tall, keepSigns }: Props) {
  if (data.length < 2) return null
  const sign = !keepSigns && data.every(({ valor }) => (valor ?? 0) <= 0) ? -1 : 1
  const values = data.flatMap(({ valor }) => (valor == null ? [] : sign * valor))
  const low = Math.min(...values)
  const span = Math.max(...values) - low || 1

  const runs: Spot[][] = [[]]
  for (const [index, { valor }] of data.entries()) {
    if (valor == null) runs.push([])
    else runs.at(-1)?.push({ x: (index / (data.length - 1)) * 100, y: 80 - ((sign * valor - low) / span) * 70 })
  }
  const last = runs.at(-1)?.at(-1)

  return (
    <svg
      aria-hidden="true"
      style={{ color: tone }}
      className={classNames('w-full overflow-visible pr-1', tall ? 'h-28' : 'h-14')}
    >
      <svg aria-hidden="true" viewBox="0 0 100 100" preserveAspectRatio="none" className="overflow-visible">
        {runs.map(
          (run) =>
            run[0] && (
              <g key={run[0].x}>
                <path d={`${curveThrough(run)}V100H${run[0].x}Z`} fill="currentColor" fillOpacity={0.06} />
                <path
                  d={curveThrough(run)}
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
