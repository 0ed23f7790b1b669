import { signSideScroll } from '#kit/lists/signSideScroll.ts'
import { addDays, daysBetween, isRealDay } from '#locale/calendar.ts'
import { formatDate, formatDateRange } from '#locale/formatDates.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import type { WidgetBodyProps } from '../lazyKind.tsx'
import { EmptyWidgetNotice } from '../notices.tsx'
import { widgetValueFormat } from '../valueFormats.ts'

const tint = (colour: string, percent: number) => `color-mix(in srgb, var(--color-${colour}) ${percent}%, transparent)`

const FARTHEST_DAYS = 20 * 365

/** One mistyped year would have the page draw a square for every day of the centuries between. */
function withoutStrays(dates: string[]) {
  const middle = dates[Math.floor(dates.length / 2)] ?? ''
  return dates.filter((day) => Math.abs(daysBetween(middle, day)) <= FARTHEST_DAYS)
}

/** One column a week, from Monday down to Sunday. */
export function DailyHeatmap({ w, d }: WidgetBodyProps) {
  const t = useTexts(widgetTexts)
  const values = new Map(d.puntos?.filter(({ clave }) => isRealDay(clave)).map(({ clave, valor }) => [clave, valor]))
  const dates = withoutStrays([...values.keys()].sort())
  const [first, last] = [dates[0], dates.at(-1)]
  if (!first || !last) return <EmptyWidgetNotice />

  const fmt = widgetValueFormat(w.fuente)
  const size = (day: string) => Math.abs(values.get(day) ?? 0)
  const strongest = dates.reduce((most, day) => (size(day) > size(most) ? day : most))
  const describe = (day: string) =>
    `${formatDate(day)}: ${values.has(day) ? fmt(values.get(day)) : t('w.map_no_value')}`
  const colourOf = (day: string) =>
    values.get(day) == null
      ? tint('ink', 5)
      : tint('accent', Math.round(18 + (82 * size(day)) / (size(strongest) || 1)))
  const daysBefore = (new Date(first).getUTCDay() + 6) % 7
  const days = Array.from({ length: daysBetween(first, last) + 1 }, (_, offset) => addDays(first, offset))

  return (
    <div
      ref={signSideScroll}
      role="img"
      aria-label={t('widget.heatmap', { range: formatDateRange(first, last), peak: describe(strongest) })}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
      tabIndex={0}
      className="grid auto-cols-[minmax(14px,18px)] grid-flow-col grid-rows-7 gap-0.75 overflow-x-auto pb-1 [print-color-adjust:exact]"
    >
      {[...t('widget.weekday_letters')].map((letter, weekday) => (
        <span key={`${weekday}${letter}`} className="self-center text-[11px] text-muted leading-3.5">
          {weekday % 2 ? '' : letter}
        </span>
      ))}
      {daysBefore > 0 && <span style={{ gridRow: `span ${daysBefore}` }} />}
      {days.map((day) => (
        <span
          key={day}
          title={describe(day)}
          style={{ background: colourOf(day) }}
          className="aspect-square rounded-[3px]"
        />
      ))}
    </div>
  )
}
