import { clamp } from '#base/values.ts'
import type { Amount } from '#core/api/widgetRecords.ts'
import { chartColors } from './colours.ts'
import { labelWidth } from './furniture.ts'

type LabelProps = { text: string; within: number; viewBox?: { x: number; y: number; width: number } }

/** Stands above its dot, moved aside where it would leave the plot, on a halo that keeps lines from crossing it. */
export function MarkLabel({ text, within, viewBox }: LabelProps) {
  if (!viewBox) return null
  const half = labelWidth(text) * 0.55
  return (
    <text
      x={clamp(viewBox.x + viewBox.width / 2, half, within - half)}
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

/** Lines have no dots, but a value between two gaps has no line either, and would not be seen at all. */
export function loneDot({ values, colour }: { values: Amount[]; colour: string }) {
  const isLone = (all: ReadonlyArray<Amount>, place: number) =>
    all[place] != null && all[place - 1] == null && all[place + 1] == null
  if (!values.some((_, place) => isLone(values, place))) return false
  return ({ cx, cy, index = 0, points = [] }: DotProps) => {
    const around = [index - 1, index, index + 1].map((place) => points[place]?.y ?? null)
    return isLone(around, 1) ? <circle key={index} cx={cx} cy={cy} r={3} fill={colour} /> : null
  }
}
