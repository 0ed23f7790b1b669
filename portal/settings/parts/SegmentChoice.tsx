import { Segment, Segments } from '#kit/fields/Segments.tsx'

type Props<Value> = {
  label: string
  options: readonly { value: Value; label: string }[]
  value: Value
  /** A change is on its way. */
  busy?: boolean
  onChange: (value: Value) => void
}

/** One of a few short choices, side by side in one track. */
export function SegmentChoice<Value extends string>({ label, options, value, busy, onChange }: Props<Value>) {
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
