import type { ComponentProps } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { useField } from './Field.tsx'

export type TextProps<Box extends 'input' | 'textarea'> = Omit<
  ComponentProps<Box>,
  'value' | 'defaultValue' | 'onChange'
> & {
  value: string | null | undefined
  onChange?: (text: string) => void
}

const LOOK = 'field [&[readonly]]:bg-soft'
/** Without the browser's arrows, which take their room even unseen, so that figures in a column end at one edge. */
const FIGURE = 'figures text-right [&::-webkit-inner-spin-button]:appearance-none'

/** One line of text. Quantities and rates are texts too: give them `inputMode="decimal"`. Money is `AmountInput`. */
export function TextInput({ value, onChange, className, ...props }: TextProps<'input'>) {
  const isFigure = props.inputMode === 'decimal' || props.type === 'number'
  return (
    <input
      autoComplete="off"
      {...useField(props)}
      value={value ?? ''}
      onChange={(event) => onChange?.(event.target.value)}
      className={classNames(LOOK, isFigure && FIGURE, className)}
    />
  )
}

export function TextArea({ value, onChange, className, ...props }: TextProps<'textarea'>) {
  return (
    <textarea
      rows={3}
      {...useField(props)}
      value={value ?? ''}
      onChange={(event) => onChange?.(event.target.value)}
      className={classNames(LOOK, 'block h-auto min-h-9 py-2', className)}
    />
  )
}
