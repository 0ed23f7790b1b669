import { clamp } from '#base/values.ts'
import type { Amount } from '#core/api/widgetRecords.ts'
import { estimateLabelWidth } from './chartDefaults.ts'
import { chartColors } from './colors.ts'

type LabelProps = { text: string; plotWidth: number; viewBox?: { x: number; y: number; width: number } }

/** The label above a marked dot. Moves sideways to stay inside the plot. An outline separates the text from lines. */
export function MarkLabel({ text, plotWidth, viewBox }: LabelProps) {
  if (!viewBox) return null
  const half = estimateLabelWidth(text) * 0.55
  return (
    <text
      x={clamp(viewBox.x + viewBox.width / 2, half, plotWidth - half)}
      y={viewBox.y - 6}
      textAnchor="middle"
      fontSize={12}
      fontWeight={600}
      fill={chartColors.ink}
      stroke={chartColors.surface}
      strokeWidth={4}
      strokeLinejoin="round"
      paintOrder="stroke"
    >
      {text}
    </text>
  )
}

type DotProps = { cx?: number; cy?: number; index?: number; points?: ReadonlyArray<{ y: number | null }> }

/**
 * Returns the `dot` prop of a line. It renders a dot for each value between two gaps. Without the dot, such a value
 * would be invisible, because no line leads to it.
 */
export function createIsolatedDotRenderer({ values, color }: { values: Amount[]; color: string }) {
  const isIsolated = (all: ReadonlyArray<Amount>, index: number) =>
    all[index] != null && all[index - 1] == null && all[index + 1] == null
  if (!values.some((_, index) => isIsolated(values, index))) return false
  return ({ cx, cy, index = 0, points = [] }: DotProps) => {
    const around = [index - 1, index, index + 1].map((neighbor) => points[neighbor]?.y ?? null)
    return isIsolated(around, 1) ? <circle key={index} cx={cx} cy={cy} r={3} fill={color} /> : null
  }
}
