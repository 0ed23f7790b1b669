import { createContext, type ReactNode, use, useId } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { useValidationMessage } from '#core/ui/useValidationMessage.ts'

export const LABEL_CLASS = 'font-semibold text-compact'
type ControlProps = { id?: string; required?: boolean; 'aria-invalid'?: true; 'aria-describedby'?: string }
const FieldContext = createContext<ControlProps>({})

/** Adds the id and ARIA attributes from the surrounding `Field`, if any. The props of the control take precedence. */
export function useFieldProps<Props extends object>(props: Props): ControlProps & Props {
  return { ...use(FieldContext), ...props }
}

/**
 * Returns the id of a control's label. A button beside the control refers to this id. Otherwise screen readers would
 * read only "Elegir fecha", without the name of the field.
 */
export const labelIdOf = (controlId: string) => `${controlId}-label`

export type HintAndError = { hint?: ReactNode; error?: ReactNode }

/** The hint and the error below a control, and the ARIA attributes that connect the control to them. */
export function useHintAndError({ hint, error }: HintAndError) {
  const id = useId()
  if (!hint && !error) return { notes: null, ariaProps: {} }
  return {
    ariaProps: { 'aria-describedby': id, 'aria-invalid': error ? true : undefined } satisfies ControlProps,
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

type Props = HintAndError & {
  label: ReactNode
  /**
   * Makes the control required and adds an asterisk to the label. To leave out the asterisk, set `required` on the
   * control itself.
   */
  required?: boolean
  className?: string
  /** For example `sr-only`, if a column heading already shows the label. */
  labelClassName?: string
  /** One control: `TextInput`, `TextArea`, `AmountInput`, `SecretInput`, `Select` or `DateInput`. */
  children: ReactNode
}

export function Field({ label, required, className, labelClassName, children, hint, error }: Props) {
  const id = useId()
  const { validationMessage, ...validationHandlers } = useValidationMessage()
  const { notes, ariaProps } = useHintAndError({ hint, error: error || validationMessage })
  return (
    <div {...validationHandlers} className={classNames('relative flex min-w-0 flex-col gap-1.5', className)}>
      <label id={labelIdOf(id)} htmlFor={id} className={classNames(LABEL_CLASS, 'self-start', labelClassName)}>
        {label}
        {/* Added with CSS, so that the asterisk is not part of the accessible name. */}
        {required && <span aria-hidden="true" className="text-bad after:ml-1 after:content-['*']" />}
      </label>
      <FieldContext value={{ id, required, ...ariaProps }}>{children}</FieldContext>
      {notes}
    </div>
  )
}
