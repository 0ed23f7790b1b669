import { type ComponentProps, type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { runAfterMouseUp } from '#base/mouseButton.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { CalendarIcon } from '#locale/brivokUiIcons.ts'
import { formatDate, formatDateOrEmpty, parseDisplayDate, parseTypedDate } from '#locale/formatDates.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { useTexts } from '#locale/translate.ts'
import { DateCalendar } from './DateCalendar.tsx'
import { labelIdOf, useFieldProps, useHintAndError } from './Field.tsx'
import { FieldPopup } from './FieldPopup.tsx'
import { createFieldChangeEvent, type FieldChange } from './fieldChange.ts'

type Props = Omit<ComponentProps<'input'>, 'value' | 'defaultValue' | 'onChange' | 'min' | 'max' | 'type' | 'ref'> & {
  /** `YYYY-MM-DD`, or empty. */
  value?: string | null
  /** Called only with existing dates between `min` and `max`, or with an empty text. */
  onChange?: (event: FieldChange) => void
  min?: string
  max?: string
}

export function DateInput({ value: valueProp, onChange, min, max, className, onKeyDown, onBlur, ...props }: Props) {
  const field = useFieldProps(props)
  const t = useTexts(fieldTexts)
  const value = valueProp ?? ''
  const fieldBox = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const calendar = useRef<HTMLDivElement>(null)
  const [opener, setOpener] = useState<HTMLElement>()
  const [typed, setTyped] = useState<{ valueBefore: string; text: string; valid: boolean; finished: boolean }>()
  // While the user is typing, keep showing the typed text even if `value` changes. For example, when the user deletes
  // the date of a filter to type another date, the filter sets its default date.
  const isTyping = typed && !typed.finished && !(typed.valid && typed.text)
  if (typed && !isTyping && typed.valueBefore !== value) setTyped(undefined)

  const locked = field.disabled || field.readOnly
  const isOpen = Boolean(opener) && !locked
  const inRange = (day: string) => !(min && day < min) && !(max && day > max)
  const validationMessage = typed?.valid === false ? t('date.invalid') : ''
  useEffect(() => input.current?.setCustomValidity(validationMessage), [validationMessage])
  // Show the error here, because a date input in a filter bar has no `Field` around it that would show the error.
  const { notes, ariaProps } = useHintAndError({
    error: typed?.finished && !field['aria-invalid'] && validationMessage,
  })

  function applyTypedText(text: string, finished = false) {
    const day = text && parseDisplayDate(text)
    const valid = day === '' || (day !== undefined && inRange(day))
    setTyped({ valueBefore: value, text, valid, finished })
    if (valid) onChange?.(createFieldChangeEvent(day, field.name))
  }

  // The two dates of a range limit each other, so an invalid date may become valid when the other date changes.
  useEffect(() => {
    const rejectedDay = typed?.valid === false && parseDisplayDate(typed.text)
    if (rejectedDay && inRange(rejectedDay)) applyTypedText(typed.text, typed.finished)
  })

  /**
   * Called when the user leaves the field, and on Enter before the form is validated. Completes a short date like
   * "1/2/2026", or shows an error.
   */
  function finishTyping() {
    if (typed?.valid !== false) return setTyped(undefined)
    const day = parseTypedDate(typed.text)
    if (day) applyTypedText(formatDate(day))
    runAfterMouseUp(() => setTyped((now) => now && { ...now, finished: true }))
  }

  function close(byKeyboard: boolean) {
    const focused = document.activeElement
    if (byKeyboard && (focused === document.body || calendar.current?.contains(focused))) opener?.focus()
    setOpener(undefined)
  }

  function pickDay(day: string) {
    setTyped(undefined)
    close(true)
    onChange?.(createFieldChangeEvent(day, field.name))
  }

  /**
   * Moves the focus into the open calendar: Tab to its first button, the down arrow to the selected day. Tab alone
   * would not reach the calendar, because it is rendered at the end of the page.
   */
  function enterCalendar(event: KeyboardEvent) {
    if (!isOpen || event.shiftKey || !['Tab', 'ArrowDown'].includes(event.key)) return
    event.preventDefault()
    const findInCalendar = (selector: string) => calendar.current?.querySelector<HTMLElement>(`${selector}:enabled`)
    const day =
      event.key === 'ArrowDown' && (findInCalendar('[aria-pressed=true]') ?? findInCalendar('[aria-current=date]'))
    ;(day || findInCalendar('button'))?.focus()
  }

  return (
    <div className="grid min-w-0 content-start gap-1.5">
      <div ref={fieldBox} className="flex min-w-0 items-center">
        <input
          placeholder="dd/mm/aaaa"
          autoComplete="off"
          {...field}
          {...ariaProps}
          ref={input}
          data-date
          type="text"
          inputMode="numeric"
          // Allow two more characters than a date has. A date that is copied from a table may have a space at either
          // end.
          maxLength={12}
          value={typed?.text ?? formatDateOrEmpty(value)}
          onChange={(event) => applyTypedText(event.target.value)}
          onBlur={(event) => {
            // Do not complete the date yet if focus moves into the calendar: the calendar would remount, and the focus
            // would be lost.
            if (!calendar.current?.contains(event.relatedTarget)) finishTyping()
            onBlur?.(event)
          }}
          onKeyDown={(event) => {
            if (event.key === 'Enter') finishTyping()
            if (event.key === 'ArrowDown' && !locked) {
              event.preventDefault()
              setOpener(event.currentTarget)
            }
            enterCalendar(event)
            onKeyDown?.(event)
          }}
          className={classNames('field figures', className, 'pr-9')}
        />
        <IconButton
          label={t('date.pick')}
          aria-describedby={field.id && labelIdOf(field.id)}
          aria-haspopup="dialog"
          aria-expanded={isOpen}
          disabled={locked}
          onClick={(event) => setOpener(isOpen ? undefined : event.currentTarget)}
          onKeyDown={enterCalendar}
          className="mr-1 -ml-8 size-7 [&_svg]:size-4"
        >
          <CalendarIcon />
        </IconButton>
      </div>
      {/* Do not let a long error make the field wider, because this would push the next fields of a toolbar aside. */}
      {notes && <div className="w-0 min-w-full">{notes}</div>}
      {isOpen && (
        <FieldPopup
          ref={calendar}
          anchor={fieldBox}
          onClose={(byKeyboard) => {
            close(byKeyboard)
            // If focus leaves from inside the calendar, the input gets no blur event.
            if (!fieldBox.current?.contains(document.activeElement)) finishTyping()
          }}
          aria-label={t('date.pick')}
          className="w-71 overflow-y-auto p-3"
        >
          <DateCalendar
            key={`${value} ${max}`}
            value={value}
            startAt={value || max}
            inRange={inRange}
            clearable={Boolean(value) && !field.required}
            onPick={pickDay}
          />
        </FieldPopup>
      )}
    </div>
  )
}
