/*
 * Draws a single choice as a row of segments. The parent owns the value: a click only reports the
 * option through `onChange`, and the pressed mark moves once `value` changes.
 */
import { Segment, Segments } from '#kit/fields/Segments.tsx'

type Props<Value> = {
  label: string
  options: readonly { value: Value; label: string }[]
  value: Value
  /** Whether a change is being saved. */
  busy?: boolean
  onChange: (value: Value) => void
}

/** Offers a few short options side by side. */
export function SegmentChoice<Value extends string>({ label, options, value, busy, onChange }: Props<Value>) {
  // `aria-disabled` does not stop clicks by itself, so the handler drops them while `busy` is
  // true.
  return (
    <Segments roomy label={label} className="w-fit">
      {options.map((option) => (
        <Segment
          key={option.value}
          pressed={option.value === value}
          aria-disabled={busy}
          onClick={() => busy || onChange(option.value)}
        >
          {option.label}
        </Segment>
      ))}
    </Segments>
  )
}
