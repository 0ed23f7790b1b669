import { joinWithDots } from '#base/text.ts'
import type { CalendarDay, CalendarPlatformEntry, SettlementCalendar } from '#core/api/treasuryRecords.ts'
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, ArrowRightIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCompact, formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { calendarTexts } from '#locale/texts/payouts.ts'
import { useTexts } from '#locale/translate.ts'
import { MissingAmountBadge } from '../months/MissingAmountBadge.tsx'
import { dayOfMonth, type GridDate } from '../months/MonthGrid.tsx'
import { TooltipButton } from '../months/TooltipButton.tsx'
import { countMissingNetAmounts, isDueButUnmatched, payoutToPoint, stateLabel, stateStyle } from './calendarStates.ts'
import { SettlementTooltip } from './dayDetails.tsx'
import { PlatformStateMark } from './PlatformStateMark.tsx'

/** The props that the cells of the grid and the list share. `filter` is the state that the user chose in the legend. */
export type CalendarViewProps = { payload: SettlementCalendar; filter?: string; onPick?: (point: WidgetPoint) => void }

type Props = CalendarViewProps & { onShowChecks: (day: string) => void }

const HOVER_EFFECT = 'hover:-translate-y-0.5 hover:scale-105 data-peeking:-translate-y-0.5 data-peeking:scale-105'

const formatShortNetAmount = ({ neto }: CalendarPlatformEntry) => (neto == null ? MISSING : formatCompact(neto))

function DayPayouts({ payload, day, filter, onPick, onShowChecks }: Props & { day: CalendarDay }) {
  const t = useTexts(calendarTexts)
  const isFilteredOut = ({ estado }: { estado: string }) => filter !== undefined && estado !== filter
  const { dot, figure } = stateStyle(day.estado)
  return (
    <>
      {/* Use balanced text instead of a flex box, so that four marks wrap as two and two, not as three and one. */}
      <div className="-mx-1 text-balance text-center *:mx-0.75 *:mb-0.5 *:align-top">
        {day.plataformas.map((entry) => (
          <TooltipButton
            key={entry.codigo}
            label={joinWithDots(
              entry.nombre,
              formatDate(day.fecha),
              stateLabel(entry.estado, t),
              formatShortNetAmount(entry),
            )}
            details={
              <SettlementTooltip entry={entry} day={day} bankUntil={payload.banco_hasta} opens={Boolean(onPick)} />
            }
            onClick={onPick && (() => onPick(payoutToPoint(entry, day)))}
            className={classNames(
              'figures grid justify-items-center gap-1 rounded-compact text-pill transition',
              onPick && HOVER_EFFECT,
              isFilteredOut(entry) && 'opacity-25',
            )}
          >
            <PlatformStateMark entry={entry} />
            <span>{formatShortNetAmount(entry)}</span>
          </TooltipButton>
        ))}
      </div>
      <div className="mt-auto flex min-h-5 flex-wrap items-center justify-center gap-x-1">
        <p className={classNames('contents', day.plataformas.every(isFilteredOut) && '*:opacity-35')}>
          <span className={`figures flex items-center gap-1 font-bold text-caption ${figure}`}>
            <span className={`size-1.5 rounded-full ${dot}`} />
            <span>{formatMoney(day.total)}</span>
          </span>
          <MissingAmountBadge count={countMissingNetAmounts([day])} total={day.total} />
        </p>
        {day.plataformas.some((entry) => isDueButUnmatched(entry, day, payload.hoy)) && (
          <TooltipButton
            label={t('cal.why_open')}
            onClick={() => onShowChecks(day.fecha)}
            className="touch-target grid size-5 place-items-center rounded-full text-muted transition-colors hover:bg-hover hover:text-ink print:hidden"
          >
            <AlertCircleIcon />
          </TooltipButton>
        )}
      </div>
    </>
  )
}

export function CalendarDayCell({ fecha, day, holiday, isToday, isWeekend, ...view }: Props & GridDate<CalendarDay>) {
  const t = useTexts(calendarTexts)
  return (
    <div
      className={classNames(
        'flex h-full min-h-24 flex-col gap-1 p-1.5',
        holiday && 'bg-bad/4',
        isToday && 'bg-accent/6 ring-[1.5px] ring-accent ring-inset',
      )}
    >
      <div className="flex flex-wrap-reverse items-center justify-end gap-x-1">
        {holiday && (
          // Set the width to 0 and let the element grow, so that a long name does not widen the column.
          <div className="flex w-0 min-w-[min(100%,3.5rem)] flex-1 print:basis-full">
            <TooltipButton
              label={holiday}
              className="truncate rounded-full print:rounded-sm bg-bad-soft px-1.5 text-bad text-pill"
            >
              {holiday}
            </TooltipButton>
          </div>
        )}
        <span
          className={classNames(
            'figures grid size-5.5 shrink-0 place-items-center rounded-full font-semibold text-caption',
            isWeekend && !day && 'font-medium text-muted',
            holiday && 'text-bad',
            isToday && 'bg-accent text-accent-foreground',
          )}
        >
          {dayOfMonth(fecha)}
        </span>
      </div>
      {day && <DayPayouts day={day} {...view} />}
      {!day && (isWeekend || holiday) && (
        <div className="mt-auto flex justify-center">
          <TooltipButton
            label={t('cal.weekend')}
            className={`touch-target rounded-full p-0.5 ${holiday ? 'text-bad/70' : 'text-quiet'}`}
          >
            <ArrowRightIcon className="size-3.5" />
          </TooltipButton>
        </div>
      )}
    </div>
  )
}
