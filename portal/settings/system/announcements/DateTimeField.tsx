import { useState } from 'react'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { toLocalDay } from '#locale/calendar.ts'

function splitLocalDateTime(instant: number | null) {
  if (instant == null) return { day: '', time: '' }
  const moment = new Date(instant)
  return { day: toLocalDay(moment), time: moment.toTimeString().slice(0, 5) }
}

type Props = {
  name: string
  /** The time to use when a date is chosen. */
  defaultTime: string
  initial: number | null
  onChange: (instant: number | null) => void
}

/**
 * An optional date and time in the device's time zone. The date has its own input, because the browser's combined input
 * may put the month first.
 */
export function DateTimeField({ name, defaultTime, initial, onChange }: Props) {
  const [{ day, time }, setParts] = useState(splitLocalDateTime(initial))

  function change(day: string, time: string) {
    setParts({ day, time })
    onChange(day ? new Date(`${day}T${time || defaultTime}`).getTime() : null)
  }

  return (
    <div className="grid grid-cols-[minmax(0,1fr)_auto] items-end gap-2">
      <Field label={`${name} (opcional)`}>
        <DateInput value={day} onChange={({ target }) => change(target.value, target.value && (time || defaultTime))} />
      </Field>
      <TextInput
        type="time"
        aria-label={`${name}: hora`}
        disabled={!day}
        value={time}
        onChange={(typed) => change(day, typed)}
        className="w-32"
      />
    </div>
  )
}
