import type { ClipboardEvent, ComponentProps } from 'react'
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

/**
 * The browser makes a blank of each line end, and a column of a spreadsheet would read as one number. With tabs, as in a
 * row of cells, it is refused. Pasted through the browser's own editing, so that undo takes it back.
 */
function keepCellsApart(event: ClipboardEvent) {
  const cells = event.clipboardData
    .getData('text')
    .trim()
    .split(/\s*[\r\n]\s*/)
  if (cells.length < 2) return
  event.preventDefault()
  document.execCommand('insertText', false, cells.join('\t'))
}

/** One line of text. Money is `AmountInput`, any other number `NumberInput`. */
export function TextInput({ value, onChange, className, ...props }: TextProps<'input'>) {
  return (
    <input
      autoComplete="off"
      // Figures that may have a minus name the keypad of texts. A text itself names none.
      onPaste={props.inputMode === 'decimal' || props.inputMode === 'text' ? keepCellsApart : undefined}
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
