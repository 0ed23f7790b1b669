/*
 * Draws due items as bars on a common time axis, with totals for overdue and upcoming amounts
 * above. The axis belongs to the whole data set, so the bars, the line for today and its label in
 * the heading are all placed as percentages of the same range. Heading and rows also share one
 * column layout, which keeps the dates above the bars they describe. Without items, a message
 * replaces the scrolling list, but the totals stay.
 */
import { joinWithDots } from '#base/text.ts'
import type { TimelineData, TimelineItem } from '#core/api/treasuryRecords.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { agendaTexts } from '#locale/texts/dueDates.ts'
import { calendarTexts } from '#locale/texts/payouts.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { DueStatePill, dueStateLabel } from '../dueStates.tsx'
import { dueStateClasses, formatDueDateCount, TIMELINE_TONES } from './dueStateClasses.ts'
import { TotalChip } from './TotalChip.tsx'
import { barPosition, positionOnAxis, sumAmountsInStates } from './timelineAxis.ts'

/**
 * Used by the heading and the rows alike. If their columns differed, "today" in the heading would
 * no longer stand above the lines in the rows. In a narrow container there is one column, and the
 * bar goes below its text.
 */
const COLUMNS = 'grid grid-cols-1 items-center gap-x-4 @xl:grid-cols-[max(28%,300px)_minmax(0,1fr)]'

/** `d` is the widget's data. */
type Props = { d: TimelineData; currency?: string }

/**
 * Gets the whole data set besides its item, because the positions depend on the range of the axis
 * and on today's date.
 */
function TimelineRow({ d: payload, item, currency }: Props & { item: TimelineItem }) {
  const t = useTexts(widgetTexts)
  // Both values are percentages of the bar's track, not pixels, so the bar follows the width of
  // the container without measuring it.
  const { left, width } = barPosition(payload, item)
  const amount = formatMoney(item.importe, currency)
  const state = dueStateLabel(item.estado, t)
  const barColor = dueStateClasses(item.estado).bar
  // The bar is exposed as a single image, so this text is what a screen reader gets for it, and it
  // also serves as the tooltip. It repeats the name, both dates, the amount and the state, because
  // the start date is not written elsewhere in the row.
  const summary = joinWithDots(item.etiqueta, `${formatDate(item.inicio)} → ${formatDate(item.fin)}`, amount, state)
  // With content-visibility the browser can skip drawing rows outside the visible part of a long
  // list. The intrinsic height of 3.5rem stands in for a row not drawn yet, so the scrollbar keeps
  // a plausible length. The line for today reaches beyond the bar's track, and further in the wide
  // layout, where text and bar stand side by side.
  return (
    <li className={`${COLUMNS} gap-y-1.5 py-2 [contain-intrinsic-height:auto_3.5rem] [content-visibility:auto]`}>
      <div className="min-w-0">
        <p className="flex justify-between gap-2 font-semibold text-compact">
          <span title={item.etiqueta} className="truncate">
            {item.etiqueta}
          </span>
          <span className="figures">{amount}</span>
        </p>
        <p className="mt-0.5 flex items-center gap-1 text-caption text-muted">
          <span className="truncate">{item.plataforma}</span>
          <span className="figures mr-auto">· {formatDate(item.fin)}</span>
          <span className={`size-1.5 shrink-0 rounded-full ${barColor}`} />
          <DueStatePill state={item.estado} tones={TIMELINE_TONES} />
        </p>
      </div>
      <div role="img" aria-label={summary} title={summary} className="relative h-3 rounded-full bg-soft">
        <div
          style={{ left: `${left}%`, width: `${width}%` }}
          className={`absolute inset-y-0 rounded-full ${barColor}`}
        />
        <div
          style={{ left: `${positionOnAxis(payload, payload.hoy)}%` }}
          className="absolute @xl:-inset-y-5.5 -inset-y-1 w-px bg-accent"
        />
      </div>
    </li>
  )
}

/**
 * Adds up the amounts by state: vencida goes into the overdue chip, and hoy, semana and futura
 * into the upcoming one. An item in another state would be in neither total, although it still has
 * a row and is part of the count.
 */
export function TimelineChart({ d: payload, currency }: Props) {
  const t = useTexts(widgetTexts, agendaTexts, calendarTexts)
  // The label in the heading is kept at least 1rem from both ends so that it is not cut off, while
  // the lines in the rows use the exact position. Near an end of the range the two can therefore
  // differ slightly.
  const today = positionOnAxis(payload, payload.hoy)
  // Browsers may leave out background colors in print, and the bars consist of nothing else, hence
  // the exact color adjustment. The list also drops its height limit there, since paper cannot
  // scroll. Rows can use their index as key because they keep no state of their own.
  return (
    <div className="@container space-y-3 [print-color-adjust:exact]">
      <div className="flex flex-wrap items-center gap-2">
        <TotalChip
          label={t('w.cron_overdue')}
          tone="bad"
          value={sumAmountsInStates(payload.items, ['vencida'])}
          currency={currency}
        />
        <TotalChip
          label={t('w.cron_upcoming')}
          tone="warn"
          value={sumAmountsInStates(payload.items, ['hoy', 'semana', 'futura'])}
          currency={currency}
        />
        <p className="ml-auto text-muted text-note">{formatDueDateCount(payload.items.length, t)}</p>
      </div>
      {payload.items.length ? (
        <section
          ref={shadeScrollEdges}
          aria-label={formatDueDateCount(payload.items.length, t)}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and contains nothing focusable
          tabIndex={0}
          className="data-more-below:mask-b-from-85% relative max-h-[var(--expanded-height,26rem)] overflow-y-auto overflow-x-hidden print:max-h-none"
        >
          <div className={`${COLUMNS} sticky top-0 z-1 border-line border-b bg-surface pb-1.5 text-caption text-muted`}>
            <p className="@max-xl:hidden">{t('due.document')}</p>
            {/* At some widths, "today" is on a line above the two dates, because it may not fit between them. */}
            <p className="figures relative flex justify-between @xl:@max-5xl:pt-4">
              <span>{formatDate(payload.desde)}</span>
              <b
                style={{ left: `clamp(1rem, ${today}%, 100% - 1rem)` }}
                className="absolute top-0 @max-xl:hidden -translate-x-1/2 px-1 text-accent"
              >
                {t('cal.today')}
              </b>
              <span>{formatDate(payload.hasta)}</span>
            </p>
          </div>
          <ol className="divide-y divide-line/60">
            {payload.items.map((item, index) => (
              <TimelineRow key={index} d={payload} item={item} currency={currency} />
            ))}
          </ol>
        </section>
      ) : (
        <EmptyState className="rounded-control bg-soft">{t('w.cron_none')}</EmptyState>
      )}
    </div>
  )
}
