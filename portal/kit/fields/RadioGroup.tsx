/*
 * Renders a labelled set of radio buttons from a list of options. The parent owns the chosen
 * value: a click only calls `onChange`, and the mark moves once the parent passes the new `value`.
 */
import { type ReactNode, useId } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { Choice, TICK_BOX } from './Choice.tsx'
import { LABEL_CLASS, type Notes, useNotes } from './Field.tsx'

type Props<Value> = Notes & {
  label: ReactNode
  /**
   * Values must also differ as strings, because `String(value)` is the React key: 1 and '1' in one
   * group would collide.
   */
  options: readonly { value: Value; label: ReactNode; hint?: ReactNode; disabled?: boolean }[]
  /** Null while nothing is chosen. */
  value: Value | null
  /**
   * `NoInfer` keeps the handler out of type inference, so `Value` follows from `options` and
   * `value`.
   */
  onChange: (value: NoInfer<Value>) => void
  /** Side by side, for a few short options. */
  inline?: boolean
  required?: boolean
  disabled?: boolean
  className?: string
  labelClassName?: string
}

/** One of a few options that are all in sight. For more than five, take `Select`. */
export function RadioGroup<const Value extends string | number | boolean>(props: Props<Value>) {
  const { label, options, value, onChange, inline, required, disabled, className, labelClassName } = props
  // One id serves twice: it ties the group to its visible label, and as the shared `name` it lets
  // the browser keep one radio checked per group.
  const name = useId()
  const { notes, described } = useNotes(props)
  // The DOM gets strings, but `checked` and `onChange` use the option's own value: choosing
  // `false` passes the boolean, not 'false'.
  return (
    <div
      role="radiogroup"
      aria-labelledby={name}
      {...described}
      className={classNames('grid content-start gap-1.5', className)}
    >
      <p id={name} className={classNames(LABEL_CLASS, labelClassName)}>
        {label}
      </p>
      <div className={inline ? 'flex flex-wrap gap-x-5 gap-y-2 py-2' : 'grid gap-2 py-0.5'}>
        {options.map((option) => (
          <Choice
            key={String(option.value)}
            {...option}
            type="radio"
            name={name}
            value={String(option.value)}
            checked={option.value === value}
            required={required}
            disabled={disabled || option.disabled}
            onChange={() => onChange(option.value)}
            look={`${TICK_BOX} rounded-full checked:border-5`}
          />
        ))}
      </div>
      {notes}
    </div>
  )
}
