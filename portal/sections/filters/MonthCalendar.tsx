import { useState } from 'react'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { MonthGrid } from '#kit/fields/DateCalendar.tsx'
import { ChevronLeftIcon, ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { addMonths, businessToday, isValidDay, monthOf } from '#locale/calendar.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { useTexts } from '#locale/translate.ts'

/** Months are `YYYY-MM`. An empty text means none. */
export type MonthChoice = {
  value: string
  onChange: (month: string) => void
  min?: string
  max?: string
  /** Hides the button that clears the month. */
  required?: boolean
}

const yearOf = (month = '') => (isValidDay(`${month}-01`) ? Number(month.slice(0, 4)) : undefined)

export function MonthCalendar({ value, onChange, min, max, required }: MonthChoice) {
  const t = useTexts(boardTexts, fieldTexts)
  const current = monthOf(businessToday())
  const previous = addMonths(current, -1)
  const [year, setYear] = useState(yearOf(value) ?? yearOf(max) ?? Number(current.slice(0, 4)))
  const inRange = (month: string) => !(min && month < min) && !(max && month > max)

  // Use `aria-disabled`. At the first or last year, a disabled arrow button would lose the focus.
  const renderYearButton = (step: number, label: string, atEnd: boolean) => (
    <IconButton
      label={label}
      aria-disabled={atEnd}
      onClick={() => atEnd || setYear(year + step)}
      className="aria-disabled:cursor-not-allowed aria-disabled:opacity-30"
    >
      {step < 0 ? <ChevronLeftIcon /> : <ChevronRightIcon />}
    </IconButton>
  )
  const renderMonthButton = (month: string, text: string) => (
    <ActionButton
      type="button"
      variant="ghost"
      size="sm"
      onClick={() => onChange(month)}
      className={month ? 'font-semibold text-accent' : 'ml-auto text-muted'}
    >
      {text}
    </ActionButton>
  )

  return (
    <>
      <div className="flex items-center justify-between">
        {renderYearButton(-1, t('date.previous_year'), year <= (yearOf(min) ?? 1990))}
        <span aria-live="polite" className="figures font-semibold">
          {year}
        </span>
        {renderYearButton(1, t('date.next_year'), year >= (yearOf(max) ?? 2100))}
      </div>
      <MonthGrid year={String(year)} selected={value} currentMonth={current} inRange={inRange} onChoose={onChange} />
      <div className="mt-2 flex border-t pt-2 empty:hidden">
        {inRange(current) && renderMonthButton(current, t('board.this_month'))}
        {inRange(previous) && renderMonthButton(previous, t('board.previous'))}
        {value && !required && renderMonthButton('', t('board.clear'))}
      </div>
    </>
  )
}
