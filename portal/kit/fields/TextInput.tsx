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

/** One line of text. Money is `AmountInput`, any other number `NumberInput`. */
export function TextInput({ value, onChange, className, ...props }: TextProps<'input'>) {
  return (
    <input
      autoComplete="off"
      {...useField(props)}
      value={value ?? ''}
      onChange={(event) => onChange?.(event.target.value)}
      className={classNames(LOOK, props.inputMode === 'decimal' && 'figures text-right', className)}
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
