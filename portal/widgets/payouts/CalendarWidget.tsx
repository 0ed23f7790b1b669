/*
 * Draws one month of payouts: a header with the settlement count, the reach of the bank data and
 * the total, then a legend, then the days as a grid or a list. The month's data belongs to the
 * caller, while the chosen state and the date of the open dialog live here. The legend sets the
 * state filter, and the grid cells and the list receive it through the same props. A grid cell can
 * report its date, which opens the dialog with the checks for that day.
 */
import { useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { SettlementCalendar } from '#core/api/treasuryRecords.ts'
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import { calendarTexts } from '#locale/texts/payouts.ts'
import { useTexts } from '#locale/translate.ts'
import { MissingAmountBadge } from '../months/MissingAmountBadge.tsx'
import { GridOrList, MonthGrid } from '../months/MonthGrid.tsx'
import { MonthNavigation, MonthTitle } from '../months/MonthHeading.tsx'
import { CalendarDayCell } from './CalendarDayCell.tsx'
import { CalendarLegend } from './CalendarLegend.tsx'
import { countMissingNetAmounts, formatSettlementCount } from './calendarStates.ts'
import { DayChecksDialog } from './dayDetails.tsx'
import { PayoutList } from './PayoutList.tsx'

type Props = {
  /** The payouts of one month. */
  d: SettlementCalendar
  /** Called when the user chooses another month. The caller loads its data. */
  onMes?: (month: string) => void
  /**
   * Without this callback, the buttons of the list are disabled.
   */
  onPick?: (point: WidgetPoint) => void
  /**
   * Dims the widget and sets `aria-busy`. The controls stay usable, so another month can be chosen
   * while one loads.
   */
  loading?: boolean
}

export function CalendarWidget({ d: payload, onMes, onPick, loading = false }: Props) {
  const t = useTexts(calendarTexts)
  // Undefined means all states. A new `d` does not reset the filter, so it carries over from month
  // to month.
  const [filter, setFilter] = useState<string>()
  const [checkedDate, setCheckedDate] = useState<string>()
  // The state holds a date instead of the day itself, so an open dialog shows the new data after a
  // reload, and is not drawn if the payload has no such day.
  const checkedDay = payload.dias.find(({ fecha }) => fecha === checkedDate)
  const view = { payload, filter, onPick }
  const bank = payload.banco_hasta ? `${t('cal.bank_until')} ${formatDate(payload.banco_hasta)}` : t('cal.s_sin_banco')

  return (
    <div
      aria-busy={loading}
      className={classNames('@container space-y-2.5 transition-opacity duration-150', loading && 'opacity-65')}
    >
      <div className="flex items-center gap-x-5 gap-y-2.5 @max-[561px]:flex-col @max-[561px]:text-center">
        <div className="min-w-0 flex-1">
          <MonthTitle mes={payload.mes} />
          <p className="text-muted text-note">{joinWithDots(formatSettlementCount(payload.liquidaciones, t), bank)}</p>
        </div>
        {onMes && <MonthNavigation mes={payload.mes} hoy={payload.hoy} onMes={onMes} />}
        {/* Reserve room for long totals, so that the buttons beside them do not move when the month changes. */}
        <div className="min-w-55 rounded-control bg-soft px-3 py-1.5 @min-[561px]:text-right">
          <p className="text-muted text-pill uppercase tracking-wide">{t('payouts.month_total')}</p>
          <p className="inline-flex items-center gap-1.5 align-top">
            <span className="figures text-heading">{formatMoney(payload.total)}</span>
            <MissingAmountBadge count={countMissingNetAmounts(payload.dias)} total={payload.total} />
          </p>
        </div>
      </div>
      <CalendarLegend days={payload.dias} filter={filter} onFilter={setFilter} />
      <GridOrList
        grid={
          <MonthGrid month={payload}>
            {(date) => <CalendarDayCell {...date} {...view} onShowChecks={setCheckedDate} />}
          </MonthGrid>
        }
        list={<PayoutList {...view} />}
      />
      {checkedDay && (
        <DayChecksDialog day={checkedDay} bankUntil={payload.banco_hasta} onClose={() => setCheckedDate(undefined)} />
      )}
    </div>
  )
}
