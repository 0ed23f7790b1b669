import { createContext, type ReactNode, use, useId } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { useComplaint } from '#core/ui/useComplaint.ts'

export const LABEL_CLASS = 'font-semibold text-compact'
type Wiring = { id?: string; required?: boolean; 'aria-invalid'?: true; 'aria-describedby'?: string }
const FieldWiring = createContext<Wiring>({})

/** A control's properties over those that tie it to the `Field` round it, if there is one. */
export function useField<Props extends object>(props: Props): Wiring & Props {
  return { ...use(FieldWiring), ...props }
}

/** The label's own id, for a control's second button: «Elegir fecha» alone does not say which one. */
export const labelIdOf = (controlId: string) => `${controlId}-label`

export type Notes = { hint?: ReactNode; error?: ReactNode }

/** The lines under a control, and the properties with which the control points at them. */
export function useNotes({ hint, error }: Notes) {
  const id = useId()
  if (!hint && !error) return { notes: null, described: {} }
  return {
    described: { 'aria-describedby': id, 'aria-invalid': error ? true : undefined } satisfies Wiring,
    notes: (
      <div id={id} className="wrap-anywhere grid gap-0.5 text-caption">
        {error && (
          <p role="alert" className="text-bad">
            {error}
          </p>
        )}
        {hint && <p className="text-muted">{hint}</p>}
      </div>
    ),
  }
}

type Props = Notes & {
  label: ReactNode
  /** Marks the label and makes the control required. For no mark, say it on the control instead. */
  required?: boolean
  className?: string
  /** `sr-only`, or `md:sr-only`, where a column's heading says the same. */
  labelClassName?: string
  /** One control: `TextInput`, `TextArea`, `AmountInput`, `SecretInput`, `Select` or `DateInput`. */
  children: ReactNode
}

export function Field({ label, required, className, labelClassName, children, hint, error }: Props) {
  const id = useId()
  const { complaint, ...watching } = useComplaint()
  const { notes, described } = useNotes({ hint, error: error || complaint })
  return (
    <div {...watching} className={classNames('relative flex min-w-0 flex-col gap-1.5', className)}>
      <label id={labelIdOf(id)} htmlFor={id} className={classNames(LABEL_CLASS, 'self-start', labelClassName)}>
        {label}
        {/* Drawn, not written: the control's name stays the bare label. */}
        {required && <span aria-hidden="true" className="text-bad after:ml-1 after:content-['*']" />}
      </label>
      <FieldWiring value={{ id, required, ...described }}>{children}</FieldWiring>
      {notes}
    </div>
  )
}
