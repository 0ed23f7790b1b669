/**
 * Draws a controlled choice as buttons in a labelled fieldset: clicks go out through `onChange`,
 * and the pressed button follows the `value` that the parent passes back.
 */
type Props<Value> = {
  label: string
  options: readonly { value: Value; label: string }[]
  value: Value
  /** A change is on its way. */
  busy?: boolean
  onChange: (value: Value) => void
}

/** One of a few short choices, side by side in one track. */
export function Segments<Value extends string>({ label, options, value, busy, onChange }: Props<Value>) {
  // `aria-disabled` keeps the buttons focusable during a save but does not block clicks, so
  // `onClick` checks `busy` itself. Pressing the selected option calls `onChange` again.
  return (
    <fieldset aria-label={label} className="flex w-fit min-w-0 gap-0.5 rounded-control bg-hover p-0.75">
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === value}
          aria-disabled={busy}
          onClick={() => busy || onChange(option.value)}
          className="touch-target min-h-7.5 rounded-compact px-2.5 text-compact text-muted hover:text-ink aria-disabled:opacity-50 aria-pressed:bg-surface aria-pressed:text-ink aria-pressed:shadow-card"
        >
          {option.label}
        </button>
      ))}
    </fieldset>
  )
}
