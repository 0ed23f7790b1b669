import { useState } from 'react'
import { moveFocusByArrowKeys } from '#base/moveFocusByArrowKeys.ts'
import { joinWithDots } from '#base/text.ts'
import type { Figure } from '#core/api/analyticRecords.ts'
import type { SalesDayRow } from '#core/api/cardSaleRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { CalendarDaysIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { weekdayLabel } from '#locale/months.ts'
import { ChartCard } from '#workspaces/shared/analytics/figures/ChartCard.tsx'
import { formatOperationCount, useSalesTexts } from '../salesTexts.ts'

const MIN_HEIGHT = 6
/** The maximum number of bars that have space for gaps between them. */
const MAX_WITH_GAPS = 62

/** Returns the day's sales for comparing days. A day without an amount is lower than any other day. */
const amountToCompare = (day?: SalesDayRow) => day?.bruto_vendido ?? Number.NEGATIVE_INFINITY
const formatDayAndAmount = (day: SalesDayRow) => joinWithDots(formatDate(day.fecha), formatMoney(day.bruto_vendido))

/** Returns the best day, or the earlier one of two equal days. Undefined if no day has an amount. */
const findBestSalesDay = (days: SalesDayRow[]) =>
  days.reduce<SalesDayRow | undefined>(
    (best, day) => (amountToCompare(day) > amountToCompare(best) ? day : best),
    undefined,
  )

function DayFigures({ day, isBestDay }: { day: SalesDayRow; isBestDay: boolean }) {
  const t = useSalesTexts()
  const ticket = day.ticket_promedio != null && t('sales.day_ticket', { amount: formatMoney(day.ticket_promedio) })
  return (
    <div className="figures shrink-0 @lg:text-right">
      <p className="font-semibold">
        <span className="capitalize">{weekdayLabel(day.fecha)}</span> <span>{formatDayAndAmount(day)}</span>
      </p>
      <p className="text-muted text-note">
        {joinWithDots(formatOperationCount(day.operaciones, t), ticket, isBestDay && t('sales.record_day'))}
      </p>
    </div>
  )
}

/**
 * A chart with one bar per day. All bars together are one tab stop. The figures of the day under the pointer, finger or
 * keyboard focus are shown above.
 */
export function DailySalesChart({ days, average }: { days: SalesDayRow[]; average: Figure }) {
  const t = useSalesTexts()
  const [chosenDate, setChosenDate] = useState<string>()
  const bestDay = findBestSalesDay(days)
  const shownDay = days.find(({ fecha }) => fecha === chosenDate) ?? bestDay
  const maxAmount = Math.max(1, ...days.map(({ bruto_vendido }) => Math.abs(bruto_vendido ?? 0)))
  const heightOf = (day: SalesDayRow) =>
    Math.max(MIN_HEIGHT, Math.round((Math.abs(day.bruto_vendido ?? 0) / maxAmount) * 100))
  const colorOf = (day: SalesDayRow) => (day === bestDay ? 'bg-ok' : day === shownDay ? 'bg-accent' : 'bg-accent/30')

  return (
    <ChartCard
      icon={CalendarDaysIcon}
      title={t('sales.rhythm')}
      description={joinWithDots(
        t('sales.active_days', { n: formatNumber(days.length) }),
        average != null && t('sales.day_average', { amount: formatMoney(average) }),
      )}
      aside={shownDay && <DayFigures day={shownDay} isBestDay={shownDay === bestDay} />}
      className="@3xl:col-span-7 @6xl:col-span-8"
    >
      <div
        role="toolbar"
        aria-label={t('sales.rhythm')}
        onKeyDown={moveFocusByArrowKeys}
        className="flex min-h-28 flex-1 border-b"
      >
        {days.map((day) => {
          const label = `${formatDayAndAmount(day)} (${formatOperationCount(day.operaciones, t)})`
          const showDay = () => setChosenDate(day.fecha)
          return (
            <button
              key={day.fecha}
              type="button"
              aria-label={label}
              title={label}
              tabIndex={day === (shownDay ?? days[0]) ? 0 : -1}
              onPointerEnter={showDay}
              onFocus={showDay}
              onClick={showDay}
              className="relative min-w-0 flex-1 cursor-default rounded-sm outline-offset-0"
            >
              <span
                style={{ height: `${heightOf(day)}%` }}
                className={classNames(
                  'absolute inset-x-0 bottom-0 mx-auto max-w-14 rounded-t-sm [print-color-adjust:exact]',
                  days.length <= MAX_WITH_GAPS && 'w-4/5',
                  colorOf(day),
                )}
              />
            </button>
          )
        })}
      </div>
      <div className="figures -mt-1.5 flex justify-between text-caption text-muted *:only:mx-auto">
        <span>{formatDate(days[0]?.fecha)}</span>
        {days.length > 1 && <span>{formatDate(days.at(-1)?.fecha)}</span>}
      </div>
    </ChartCard>
  )
}
