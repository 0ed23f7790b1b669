/*
 * Lists the payouts of a month by day, in date order, with one button for each payout. The filter
 * applies to single payouts, so a day stays in the list while at least one of its payouts has the
 * chosen state. Clicking a payout converts it to a chart point and hands it to `onPick`. Labels,
 * colors and explanations come from the helpers that the other calendar views also use.
 */
import { joinWithDots } from '#base/text.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { calendarTexts } from '#locale/texts/payouts.ts'
import { useTexts } from '#locale/translate.ts'
import { MissingAmountBadge } from '../months/MissingAmountBadge.tsx'
import { holidayName } from '../months/MonthGrid.tsx'
import type { CalendarViewProps } from './CalendarDayCell.tsx'
import {
  countMissingNetAmounts,
  formatSettlementCount,
  isDueButUnmatched,
  payoutToPoint,
  settlementExplanation,
  stateLabel,
  stateStyle,
} from './calendarStates.ts'
import { PlatformStateMark } from './PlatformStateMark.tsx'

/** Shows the calendar as a list, for narrow widgets. */
export function PayoutList({ payload, filter, onPick }: CalendarViewProps) {
  const t = useTexts(calendarTexts)
  // The filter looks at the state of each payout, while the legend counts days by the state of the
  // day. A day marked `no_conciliado` with one `conciliado` payout therefore appears under both
  // filters, each time with only the matching payouts. Dates in the form 2026-06-04 sort correctly
  // as text, and `map` has already made a new array, so the sort leaves the payload unchanged.
  const days = payload.dias
    .map((day) => ({ day, entries: day.plataformas.filter(({ estado }) => !filter || estado === filter) }))
    .filter(({ entries }) => entries.length)
    .sort((a, b) => a.day.fecha.localeCompare(b.day.fecha))

  if (!days.length) {
    return (
      <EmptyState className="rounded-control bg-soft">
        {t(filter ? 'payouts.none_in_state' : 'payouts.none')}
      </EmptyState>
    )
  }
  // The heading of a day uses the unfiltered `day`, so its total can exceed the sum of the rows
  // shown. Rows are keyed by `codigo`, which must be unique within a day.
  return (
    <ol className="grid grid-cols-1 gap-2">
      {days.map(({ day, entries }) => (
        <li key={day.fecha}>
          <p className="flex items-center gap-1.5 rounded-compact bg-soft px-2.5 py-2 text-compact">
            <span className="min-w-0 flex-1">
              <b className="figures font-semibold">{formatDate(day.fecha)}</b>{' '}
              <span className="text-caption text-muted">{holidayName(payload, day.fecha)}</span>
            </span>
            <b className={`figures ${stateStyle(day.estado).figure}`}>{formatMoney(day.total)}</b>
            <MissingAmountBadge count={countMissingNetAmounts([day])} total={day.total} />
          </p>
          {entries.map((entry) => (
            <button
              key={entry.codigo}
              type="button"
              disabled={!onPick}
              onClick={() => onPick?.(payoutToPoint(entry, day))}
              className="grid w-full grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-x-3 rounded-compact px-2.5 py-2 text-left text-caption text-muted transition-colors not-disabled:hover:bg-hover *:first:row-span-2"
            >
              <PlatformStateMark entry={entry} />
              <span className="wrap-anywhere font-semibold text-compact text-ink">{entry.nombre}</span>
              <span className="figures font-semibold text-compact text-ink">{formatMoney(entry.neto)}</span>
              <span className="col-span-2">
                {joinWithDots(
                  stateLabel(entry.estado, t),
                  formatSettlementCount(entry.liquidaciones, t),
                  entry.sin_neto && `${entry.sin_neto} ${t('cal.no_source')}`,
                )}
              </span>
              {isDueButUnmatched(entry, day, payload.hoy) && (
                <span className="col-span-3 mt-2">{settlementExplanation(entry, payload.banco_hasta, t)}</span>
              )}
            </button>
          ))}
        </li>
      ))}
    </ol>
  )
}
