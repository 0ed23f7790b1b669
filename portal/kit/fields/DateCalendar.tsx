import { type KeyboardEvent, useRef, useState } from 'react'
import { capitalize } from '#base/text.ts'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ChevronLeftIcon, ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { addMonths, isValidDay, monthOf, toLocalDay } from '#locale/calendar.ts'
import { numberLocale } from '#locale/language.ts'
import { createDateFormatter, monthGridCells, SAMPLE_WEEK } from '#locale/months.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { useTexts } from '#locale/translate.ts'

const CELL =
  'figures rounded-compact text-compact transition-colors not-disabled:hover:bg-hover disabled:opacity-30 aria-pressed:bg-accent aria-pressed:font-semibold aria-pressed:text-accent-foreground aria-pressed:not-disabled:hover:bg-accent-hover'

/** Returns a function that formats an ISO day or month in the user's locale, capitalized and without a final dot. */
function createDayFormatter(options: Intl.DateTimeFormatOptions) {
  const format = createDateFormatter(numberLocale(), options)
  return (iso: string) => capitalize(format(iso)).replace(/\.$/, '')
}

/** Moves the focus with the arrow keys in a grid of buttons. `index` is that of the focused button. */
function moveFocusInGrid(event: KeyboardEvent<HTMLElement>, index: number, columns: number) {
  const step = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -columns, ArrowDown: columns }[event.key]
  if (!step) return
  event.preventDefault()
  event.currentTarget.parentElement?.querySelectorAll('button')[index + step]?.focus()
}

type DayProps = { value: string; inRange: (day: string) => boolean; onPick: (day: string) => void }

function DayGrid({ month, today, value, inRange, onPick }: DayProps & { month: string; today: string }) {
  const cells = monthGridCells(month)
  const days = cells.filter((cell) => cell !== null)
  const firstColumn = cells.findIndex(Boolean) + 1
  const [formatWeekday, formatFullDate] = [
    createDayFormatter({ weekday: 'short' }),
    createDayFormatter({ dateStyle: 'full' }),
  ]
  return (
    // Reserve six weeks for every month. Otherwise the height of the calendar would change with the month, and its
    // buttons could move.
    <div className="grid grid-cols-7 grid-rows-[auto_repeat(6,--spacing(8))] gap-0.5 text-center">
      {SAMPLE_WEEK.map((day) => (
        <span key={day} aria-hidden="true" className="py-1.5 text-caption text-muted">
          {formatWeekday(day).slice(0, 2)}
        </span>
      ))}
      {days.map((day, offset) => (
        <button
          key={day}
          type="button"
          aria-label={formatFullDate(day)}
          aria-pressed={day === value.slice(0, 10)}
          aria-current={day === today ? 'date' : undefined}
          disabled={!inRange(day)}
          onClick={() => onPick(day)}
          onKeyDown={(event) => moveFocusInGrid(event, offset, 7)}
          style={offset ? undefined : { gridColumnStart: firstColumn }}
          className={classNames(CELL, 'h-8', day === today && 'bg-accent-soft font-semibold text-accent')}
        >
          {offset + 1}
        </button>
      ))}
    </div>
  )
}

type MonthProps = {
  year: string
  selected: string
  currentMonth?: string
  inRange?: (month: string) => boolean
  onChoose: (month: string) => void
}

export function MonthGrid({ year, selected, currentMonth, inRange = () => true, onChoose }: MonthProps) {
  const formatMonth = createDayFormatter({ month: 'short' })
  const months = Array.from({ length: 12 }, (_, offset) => addMonths(`${year}-01`, offset))
  return (
    <div className="grid grid-cols-3 gap-1 pt-1">
      {months.map((month, index) => (
        <button
          key={month}
          type="button"
          aria-pressed={month === selected}
          aria-current={month === currentMonth ? 'date' : undefined}
          disabled={!inRange(month)}
          onClick={() => onChoose(month)}
          onKeyDown={(event) => moveFocusInGrid(event, index, 3)}
          className={classNames(CELL, 'h-11', month === currentMonth && 'border border-accent/45')}
        >
          {formatMonth(month)}
        </button>
      ))}
    </div>
  )
}

export function DateCalendar({
  startAt = '',
  clearable,
  ...days
}: DayProps & { startAt?: string; clearable: boolean }) {
  const t = useTexts(fieldTexts)
  const today = toLocalDay(new Date())
  const title = useRef<HTMLButtonElement>(null)
  const [month, setMonth] = useState(monthOf(isValidDay(`${monthOf(startAt)}-01`) ? startAt : today))
  const [showsMonths, setShowsMonths] = useState(false)
  const unit = showsMonths ? 'year' : 'month'

  function move(direction: 1 | -1) {
    const next = addMonths(month, direction * (showsMonths ? 12 : 1))
    if (isValidDay(`${next}-01`)) setMonth(next)
  }

  function chooseMonth(chosen: string) {
    setMonth(chosen)
    setShowsMonths(false)
    title.current?.focus()
  }

  return (
    <>
      <div className="mb-1 flex items-center justify-between">
        <IconButton label={t(`date.previous_${unit}`)} onClick={() => move(-1)}>
          <ChevronLeftIcon />
        </IconButton>
        <ActionButton
          ref={title}
          type="button"
          variant="ghost"
          aria-live="polite"
          onClick={() => setShowsMonths(!showsMonths)}
          className="font-semibold"
        >
          {showsMonths ? month.slice(0, 4) : createDayFormatter({ month: 'long', year: 'numeric' })(month)}
        </ActionButton>
        <IconButton label={t(`date.next_${unit}`)} onClick={() => move(1)}>
          <ChevronRightIcon />
        </IconButton>
      </div>
      {showsMonths ? (
        <MonthGrid year={month.slice(0, 4)} selected={month} onChoose={chooseMonth} />
      ) : (
        <DayGrid month={month} today={today} {...days} />
      )}
      <div className="mt-2 flex border-t pt-2 empty:hidden">
        {days.inRange(today) && (
          <ActionButton
            type="button"
            variant="ghost"
            size="sm"
            onClick={() => days.onPick(today)}
            className="font-semibold text-accent"
          >
            {t('date.today')}
          </ActionButton>
        )}
        {clearable && (
          <ActionButton
            type="button"
            variant="ghost"
            size="sm"
            onClick={() => days.onPick('')}
            className="ml-auto text-muted"
          >
            {t('date.clear')}
          </ActionButton>
        )}
      </div>
    </>
  )
}
