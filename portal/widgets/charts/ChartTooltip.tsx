import type { ReactNode } from 'react'
import { asNumber, asRecord, asText } from '#base/values.ts'
import type { ValueFormat } from '../valueFormats.ts'

type Entry = { value?: unknown; name?: unknown; color?: string; dataKey?: unknown; payload?: unknown }

type Props = {
  /** The chart library passes `active`, `payload` and `label`. */
  active?: boolean
  payload?: readonly Entry[]
  label?: string | number
  /** Formats a value as text. */
  fmt: ValueFormat
  /** Formats the label, which is the tooltip's title. */
  labelFmt?: (label: string) => string
}

/** The dot that shows the color of a series. */
export const Swatch = ({ color }: { color?: string }) => (
  <span style={{ backgroundColor: color }} className="size-2.5 shrink-0 rounded-full [print-color-adjust:exact]" />
)

/**
 * The box of a tooltip. A live region, so that screen readers announce each point that the user reaches by arrow key.
 */
export const TooltipBox = ({ title, children }: { title?: string; children: ReactNode }) => (
  <div
    role="status"
    className="grid max-w-72 gap-1 rounded-control bg-surface px-3 py-2 text-caption text-ink shadow-float"
  >
    {title && <p className="font-bold">{title}</p>}
    {children}
  </div>
)

export function ChartTooltip({ active, payload = [], label = '', fmt, labelFmt = String }: Props) {
  const entries = payload.filter(({ value }) => value !== undefined)
  if (!active || !entries.length) return null
  return (
    <TooltipBox title={labelFmt(String(label))}>
      {entries.map((entry) => (
        <p key={String(entry.dataKey)} className="flex min-w-0 items-center gap-2">
          <Swatch color={entry.color ?? asText(asRecord(entry.payload).fill)} />
          <span className="truncate text-muted">{String(entry.name ?? '')}</span>
          <span className="figures ml-auto pl-2 font-semibold">{fmt(asNumber(entry.value) ?? null)}</span>
        </p>
      ))}
    </TooltipBox>
  )
}
