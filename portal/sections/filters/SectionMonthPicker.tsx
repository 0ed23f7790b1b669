/*
 * Renders a button with the picked month, which opens a popup with a month calendar. The parent
 * owns the value, and the component itself only keeps whether the popup is open. A pick in the
 * calendar and a click on the clear button both go through `choose`, which closes the popup and
 * then reports the month to the parent.
 */
import { useRef, useState } from 'react'
import { capitalize } from '#base/text.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { FieldPopup } from '#kit/fields/FieldPopup.tsx'
import { CalendarIcon, CloseIcon } from '#locale/brivokUiIcons.ts'
import { isValidDay } from '#locale/calendar.ts'
import { numberLocale } from '#locale/language.ts'
import { monthLabel } from '#locale/months.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { useTexts } from '#locale/translate.ts'
import { classesOfFilterControl } from './classesOfFilterControl.ts'
import { MonthCalendar, type MonthChoice } from './MonthCalendar.tsx'

type Props = MonthChoice & {
  placeholder?: string
  ariaLabel?: string
  title?: string
  className?: string
  disabled?: boolean
}

/**
 * A value such as `2026-05` is checked by its first day, `2026-05-01`, and then shown as a
 * capitalized month label without its first dot. A value that does not give a valid day is shown
 * unchanged.
 */
const formatPickedMonth = (month: string) =>
  isValidDay(`${month}-01`) ? capitalize(monthLabel(month, numberLocale())).replace('.', '') : month

/**
 * The selectors are tried in order of preference, not in page order: the pressed month, then the
 * current one, then the first that can be pressed. Disabled months are skipped. If none is left,
 * the default focus of the popup stays, because `preventDefault` is not reached.
 */
function focusSelectedMonth(event: Event) {
  const popup = event.target as HTMLElement
  const month = ['[aria-pressed=true]', '[aria-current]', '[aria-pressed]']
    .map((kind) => popup.querySelector<HTMLElement>(`${kind}:enabled`))
    .find(Boolean)
  if (!month) return
  event.preventDefault()
  month.focus({ preventScroll: true })
}

export function SectionMonthPicker({ placeholder, ariaLabel, title, className, disabled, ...choice }: Props) {
  const t = useTexts(boardTexts)
  const button = useRef<HTMLButtonElement>(null)
  const [open, setOpen] = useState(false)
  const text = choice.value ? formatPickedMonth(choice.value) : (placeholder ?? t('board.pick_month'))
  const clearable = Boolean(choice.value) && !disabled && !choice.required

  function close(returnFocus: boolean) {
    setOpen(false)
    if (returnFocus) button.current?.focus({ preventScroll: true })
  }
  // An empty text clears the month. The focus goes back to the main button, because the element
  // that was used disappears: the popup closes, and the clear button is not rendered without a
  // value.
  function choose(month: string) {
    close(true)
    choice.onChange(month)
  }

  return (
    <div className={classNames('relative flex shrink-0 items-center', className)}>
      <button
        ref={button}
        type="button"
        title={title}
        disabled={disabled}
        aria-label={`${ariaLabel ?? t('board.month')}: ${text}`}
        aria-haspopup="dialog"
        aria-expanded={open}
        onClick={() => setOpen(!open)}
        className={classesOfFilterControl(
          choice.value,
          `touch-target flex grow items-center gap-2 ${clearable ? 'pr-8' : ''}`,
        )}
      >
        <CalendarIcon />
        {text}
      </button>
      {clearable && (
        <IconButton
          label={t('board.clear_month')}
          onClick={() => choose('')}
          className="absolute right-1 size-6 text-accent [&_svg]:size-3.5"
        >
          <CloseIcon />
        </IconButton>
      )}
      {open && !disabled && (
        <FieldPopup
          anchor={button}
          onClose={close}
          onOpenAutoFocus={focusSelectedMonth}
          aria-label={ariaLabel ?? t('board.pick_month')}
          className="w-66 overflow-y-auto p-3"
        >
          <MonthCalendar {...choice} onChange={choose} />
        </FieldPopup>
      )}
    </div>
  )
}
