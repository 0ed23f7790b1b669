import { type ComponentProps, type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { afterPress } from '#base/press.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { CalendarIcon } from '#locale/brivokUiIcons.ts'
import { completeTypedDate, formatDate, formatDateOrEmpty, parseDisplayDate } from '#locale/formatDates.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { useTexts } from '#locale/translate.ts'
import { DateCalendar } from './DateCalendar.tsx'
import { labelIdOf, useField, useNotes } from './Field.tsx'
import { FieldPopup } from './FieldPopup.tsx'
import { type FieldChange, fieldChange } from './fieldChange.ts'

type Props = Omit<ComponentProps<'input'>, 'value' | 'defaultValue' | 'onChange' | 'min' | 'max' | 'type' | 'ref'> & {
  /** `YYYY-MM-DD`, or empty. */
  value?: string | null
  /** Hears only of dates that exist and lie in the range, and of the empty text. */
  onChange?: (event: FieldChange) => void
  min?: string
  max?: string
}

export function DateInput({ value: given, onChange, min, max, className, onKeyDown, onBlur, ...props }: Props) {
  const field = useField(props)
  const t = useTexts(fieldTexts)
  const value = given ?? ''
  const box = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const calendar = useRef<HTMLDivElement>(null)
  const [opener, setOpener] = useState<HTMLElement>()
  const [typed, setTyped] = useState<{ over: string; text: string; valid: boolean; finished: boolean }>()
  // Under the typing hand a new value waits: often it is the default for a date that was deleted to type another.
  const typing = typed && !typed.finished && !(typed.valid && typed.text)
  if (typed && !typing && typed.over !== value) setTyped(undefined)

  const locked = field.disabled || field.readOnly
  const isOpen = Boolean(opener) && !locked
  const inRange = (day: string) => !(min && day < min) && !(max && day > max)
  const complaint = typed?.valid === false ? t('date.invalid') : ''
  useEffect(() => input.current?.setCustomValidity(complaint), [complaint])
  // A filter bar has no form that would tell.
  const { notes, described } = useNotes({ error: typed?.finished && !field['aria-invalid'] && complaint })

  function type(text: string, finished = false) {
    const day = text && parseDisplayDate(text)
    const valid = day === '' || (day !== undefined && inRange(day))
    setTyped({ over: value, text, valid, finished })
    if (valid) onChange?.(fieldChange(day, field.name))
  }

  // Two dates of a range bound each other: what one of them refused may be right once the other has changed.
  useEffect(() => {
    const refused = typed?.valid === false && parseDisplayDate(typed.text)
    if (refused && inRange(refused)) type(typed.text, typed.finished)
  })

  /** Before the form checks the field, or the user has left it. */
  function complete() {
    if (typed?.valid !== false) return setTyped(undefined)
    const day = completeTypedDate(typed.text)
    if (day) type(formatDate(day))
    afterPress(() => setTyped((now) => now && { ...now, finished: true }))
  }

  function close(byKeyboard: boolean) {
    const focused = document.activeElement
    if (byKeyboard && (focused === document.body || calendar.current?.contains(focused))) opener?.focus()
    setOpener(undefined)
  }

  function pick(day: string) {
    setTyped(undefined)
    close(true)
    onChange?.(fieldChange(day, field.name))
  }

  /** The calendar hangs at the top of the page, where Tab alone would never find it. The arrow leads to the chosen day. */
  function enterCalendar(event: KeyboardEvent) {
    if (!isOpen || event.shiftKey || !['Tab', 'ArrowDown'].includes(event.key)) return
    event.preventDefault()
    const inside = (selector: string) => calendar.current?.querySelector<HTMLElement>(`${selector}:enabled`)
    const day = event.key === 'ArrowDown' && (inside('[aria-pressed=true]') ?? inside('[aria-current=date]'))
    ;(day || inside('button'))?.focus()
  }

  return (
    <div className="grid min-w-0 content-start gap-1.5">
      <div ref={box} className="flex min-w-0 items-center">
        <input
          placeholder="dd/mm/aaaa"
          autoComplete="off"
          {...field}
          {...described}
          ref={input}
          data-date
          type="text"
          inputMode="numeric"
          // Copied from a table it may bring a space at either end.
          maxLength={12}
          value={typed?.text ?? formatDateOrEmpty(value)}
          onChange={(event) => type(event.target.value)}
          onBlur={(event) => {
            // The calendar would be drawn anew under the focus that is on its way there.
            if (!calendar.current?.contains(event.relatedTarget)) complete()
            onBlur?.(event)
          }}
          onKeyDown={(event) => {
            if (event.key === 'Enter') complete()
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
      {/* As wide as the field, or it would push its neighbours along a bar. */}
      {notes && <div className="w-0 min-w-full">{notes}</div>}
      {isOpen && (
        <FieldPopup
          ref={calendar}
          anchor={box}
          onClose={(byKeyboard) => {
            close(byKeyboard)
            // Left from within the calendar, the box hears nothing of it.
            if (!box.current?.contains(document.activeElement)) complete()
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
            onPick={pick}
          />
        </FieldPopup>
      )}
    </div>
  )
}
