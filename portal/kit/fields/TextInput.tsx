import type { ClipboardEvent, ComponentProps } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { useFieldProps } from './Field.tsx'

export type TextProps<Box extends 'input' | 'textarea'> = Omit<
  ComponentProps<Box>,
  'value' | 'defaultValue' | 'onChange'
> & {
  value: string | null | undefined
  onChange?: (text: string) => void
}

const INPUT_CLASS = 'field [&[readonly]]:bg-soft'

/**
 * If the user pastes several cells of a spreadsheet column into a number field, separates them by tabs. The browser
 * would use spaces and so turn them into one number. With tabs, the field shows an error.
 */
function pasteCellsWithTabs(event: ClipboardEvent) {
  const cells = event.clipboardData
    .getData('text')
    .trim()
    .split(/\s*[\r\n]\s*/)
  if (cells.length < 2) return
  event.preventDefault()
  // Use `execCommand`, although it is deprecated. Otherwise the user could not undo the paste.
  document.execCommand('insertText', false, cells.join('\t'))
}

/** One line of text. For money use `AmountInput`, for other numbers `NumberInput`. */
export function TextInput({ value, onChange, className, ...props }: TextProps<'input'>) {
  return (
    <input
      autoComplete="off"
      // Most number fields that allow a minus sign set `inputMode` to "text". Ordinary text fields do not set it.
      onPaste={props.inputMode === 'decimal' || props.inputMode === 'text' ? pasteCellsWithTabs : undefined}
      {...useFieldProps(props)}
      value={value ?? ''}
      onChange={(event) => onChange?.(event.target.value)}
      className={classNames(INPUT_CLASS, props.inputMode === 'decimal' && 'figures text-right', className)}
    />
  )
}

export function TextArea({ value, onChange, className, ...props }: TextProps<'textarea'>) {
  return (
    <textarea
      rows={3}
      {...useFieldProps(props)}
      value={value ?? ''}
      onChange={(event) => onChange?.(event.target.value)}
      className={classNames(INPUT_CLASS, 'block h-auto min-h-9 py-2', className)}
    />
  )
}
