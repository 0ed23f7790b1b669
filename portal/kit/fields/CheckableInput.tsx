import type { ComponentProps, ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { type HintAndError, useHintAndError } from './Field.tsx'

/** A visible label, or only an `aria-label` if the row of a table already shows the text. */
type LabelProps = { label: ReactNode; 'aria-label'?: string } | { label?: undefined; 'aria-label': string }

export type CheckableInputProps = HintAndError &
  LabelProps &
  Pick<ComponentProps<'input'>, 'name' | 'disabled' | 'required' | 'tabIndex' | 'className'> & {
    checked: boolean
    /**
     * True while a change is being saved. Further changes are ignored. Unlike `disabled`, this keeps the focus on the
     * control.
     */
    busy?: boolean
    onChange: (checked: boolean) => void
  }

type InputAppearance = Pick<ComponentProps<'input'>, 'type' | 'role' | 'value' | 'ref'> & {
  inputClassName: string
  /** Rendered on top of the input. To style it by the state of the input, use `peer-checked:`. */
  children?: ReactNode
}

export const TICK_BOX_CLASS =
  'size-4 border border-muted bg-surface checked:border-accent enabled:not-checked:hover:border-ink aria-invalid:border-bad'

/** The shared base of checkboxes, radio buttons and switches: a restyled native input with a label beside it. */
export function CheckableInput({
  label,
  hint,
  error,
  inputClassName,
  className,
  busy,
  onChange,
  children,
  ...inputProps
}: CheckableInputProps & InputAppearance) {
  const { notes, ariaProps } = useHintAndError({ hint, error })
  const cursor = inputProps.disabled ? 'cursor-not-allowed' : 'cursor-pointer'
  return (
    <div className={classNames('grid grid-cols-[auto_minmax(0,1fr)] content-start gap-y-0.5', className)}>
      <label
        className={classNames(
          'col-span-2 grid grid-cols-subgrid',
          cursor,
          inputProps.disabled && 'opacity-40',
          busy && 'opacity-65',
        )}
      >
        <span className="grid h-5 place-items-center *:[grid-area:1/1] pointer-coarse:relative pointer-coarse:before:absolute pointer-coarse:before:-inset-x-3 pointer-coarse:before:-inset-y-1">
          <input
            {...inputProps}
            {...ariaProps}
            aria-disabled={busy || undefined}
            onChange={(event) => busy || onChange(event.target.checked)}
            className={classNames(
              'peer cursor-[inherit] appearance-none transition-colors pointer-coarse:relative',
              inputClassName,
            )}
          />
          {children}
        </span>
        {label && <span className="wrap-anywhere pl-2.5">{label}</span>}
      </label>
      {notes && <div className="col-start-2 pl-2.5">{notes}</div>}
    </div>
  )
}
