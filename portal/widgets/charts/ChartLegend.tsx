import type { ComponentProps, ReactNode } from 'react'
import { chartTexts } from '#locale/texts/charts.ts'
import { useTexts } from '#locale/translate.ts'
import { Swatch } from './ChartTooltip.tsx'

export function ChartLegend({ children }: { children: ReactNode }) {
  const t = useTexts(chartTexts)
  return (
    <fieldset aria-label={t('chart.visible_series')} className="-mx-2 mb-1 flex min-w-0 flex-wrap items-start gap-x-2">
      {children}
    </fieldset>
  )
}

type EntryProps = Pick<ComponentProps<'button'>, 'onClick' | 'disabled'> & {
  name: string
  color: string
  /** The dash pattern of a series that is a dashed line. The entry then shows that line instead of a dot. */
  dash?: string
  visible: boolean
  /** The series' latest value, and the period it belongs to. */
  value?: string
  period?: string
}

/** The legend entry of a series: a button that shows or hides the series. */
export function LegendEntry({ name, color, dash, visible, value, period, ...button }: EntryProps) {
  return (
    <button
      type="button"
      aria-pressed={visible}
      className="grid max-w-full grid-cols-[auto_minmax(0,1fr)] items-center gap-x-2 rounded-compact px-2 py-1 text-left text-caption transition not-disabled:hover:bg-hover aria-[pressed=false]:opacity-35"
      {...button}
    >
      {dash ? (
        <svg aria-hidden="true" className="h-0.5 w-5">
          <line x2="100%" y1="1" y2="1" stroke={color} strokeWidth="2" strokeDasharray={dash} />
        </svg>
      ) : (
        <Swatch color={color} />
      )}
      <span className="truncate text-muted">{name}</span>
      {value && (
        <span className="figures col-start-2 font-semibold text-compact">
          {value} <span className="block font-medium text-caption text-muted">{period}</span>
        </span>
      )}
    </button>
  )
}
