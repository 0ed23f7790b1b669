import { type ReactNode, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { afterMouseUp } from '#base/mouseButton.ts'
import { classNames } from '#core/ui/classNames.ts'
import { useFieldProps, useNotes } from './Field.tsx'
import { TextInput, type TextProps } from './TextInput.tsx'

export type ParsedInputProps<Value> = Omit<TextProps<'input'>, 'value' | 'onChange' | 'type' | 'min' | 'max'> & {
  /** Must be exactly what `onChange` has passed. Any other value replaces the text that the user is typing. */
  value: Value
  onChange?: (value: Value) => void
}

type Props<Value> = ParsedInputProps<Value> & {
  parse: (text: string) => { value: Value; validationMessage?: string }
  /** Returns undefined for the value that means "invalid text". */
  format: (value: Value) => string | undefined
  /** The error that asks the user to type the value again, after a remount has lost the invalid text. */
  retypeMessage: string
  /** Rendered in front of the text, on top of the input. */
  leading?: ReactNode
}

/** A text input for a value that is not a text, such as an amount. Invalid text keeps the form from being submitted. */
export function ParsedInput<Value>({
  value,
  onChange,
  parse,
  format,
  retypeMessage,
  leading,
  className,
  ref,
  ...props
}: Props<Value>) {
  const field = useFieldProps(props)
  const input = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => input.current as HTMLInputElement)
  const [typed, setTyped] = useState<{ text: string; value: Value; finished?: boolean }>()
  if (typed && !Object.is(typed.value, value)) setTyped(undefined)

  const formatted = format(value)
  const text = typed?.text ?? formatted ?? ''
  const locked = field.disabled || field.readOnly
  // A remounted input has lost its invalid text. Without an error, the empty field would look like "no value".
  const validationMessage = locked
    ? ''
    : formatted === undefined && !text
      ? retypeMessage
      : (parse(text).validationMessage ?? '')
  useEffect(() => input.current?.setCustomValidity(validationMessage), [validationMessage])
  const isTyping = typed && !typed.finished
  const { notes, ariaProps } = useNotes({ error: !isTyping && !field['aria-invalid'] && validationMessage })

  function handleTyping(newText: string) {
    const parsed = parse(newText).value
    setTyped({ text: newText.trimStart(), value: parsed })
    if (!Object.is(parsed, value)) onChange?.(parsed)
  }

  /** Formats a valid value, so that the user sees how it was understood. For an invalid one, shows the error. */
  function finishTyping() {
    if (!typed || format(typed.value) !== undefined) return setTyped(undefined)
    afterMouseUp(() => setTyped((now) => now && { ...now, finished: true }))
  }

  return (
    <div className="grid min-w-0 content-start gap-1.5">
      <div className="relative">
        <TextInput
          {...field}
          {...ariaProps}
          ref={input}
          value={text}
          onChange={handleTyping}
          onBlur={(event) => {
            finishTyping()
            field.onBlur?.(event)
          }}
          onInvalid={finishTyping}
          className={classNames('peer figures text-right', className)}
        />
        {leading}
      </div>
      {notes}
    </div>
  )
}
