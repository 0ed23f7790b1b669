import type { ClipboardEvent, ComponentProps, DragEvent } from 'react'
import { removeEmptyLines } from '#base/text.ts'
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
 * Returns handlers that convert a pasted or dropped text before inserting it, so that the user sees what the form will
 * send.
 */
export function pasteConverted(convert: (text: string) => string) {
  function insert(event: ClipboardEvent<HTMLInputElement> | DragEvent<HTMLInputElement>) {
    const text = ('dataTransfer' in event ? event.dataTransfer : event.clipboardData).getData('text')
    const converted = convert(text)
    if (converted === text) return
    event.preventDefault()
    event.currentTarget.focus()
    // Use `execCommand`, although it is deprecated. Otherwise the user could not undo the paste.
    document.execCommand('insertText', false, converted)
  }
  return { onPaste: insert, onDrop: insert }
}

/**
 * If the user pastes several cells of a spreadsheet column into a number field, separates them by tabs. The browser
 * would use spaces and so turn them into one number. With tabs, the field shows an error.
 */
const pasteCellsWithTabs = pasteConverted((text) => text.trim().replace(/\s*[\r\n]\s*/g, '\t'))

/**
 * Shortens large gaps to a line break, which the browser inserts as a space. A text that was copied from a mail could
 * otherwise show a known address, and go on out of sight: it would belong to a stranger.
 */
const pasteWithoutGaps = pasteConverted(removeEmptyLines)

/** One line of text. For money use `AmountInput`, for other numbers `NumberInput`. */
export function TextInput({ value, onChange, className, ...props }: TextProps<'input'>) {
  return (
    <input
      autoComplete="off"
      // Most number fields that allow a minus sign set `inputMode` to "text". Ordinary text fields do not set it.
      {...(props.inputMode === 'decimal' || props.inputMode === 'text' ? pasteCellsWithTabs : pasteWithoutGaps)}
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
