import { type ReactNode, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { afterMouseUp } from '#base/press.ts'
import { classNames } from '#core/ui/classNames.ts'
import { useField, useNotes } from './Field.tsx'
import { TextInput, type TextProps } from './TextInput.tsx'

export type ParsedInputProps<Value> = Omit<TextProps<'input'>, 'value' | 'onChange' | 'type' | 'min' | 'max'> & {
  /** Must be exactly what `onChange` has passed. Any other value replaces the text that the user is typing. */
  value: Value
  onChange?: (value: Value) => void
}

type Props<Value> = ParsedInputProps<Value> & {
  parse: (text: string) => { value: Value; validationMessage?: string }
  /** Returns undefined for the value that stands for invalid text. */
  format: (value: Value) => string | undefined
  /** The error that asks the user to type the value again, after a remount has lost the invalid text. */
  retypeMessage: string
  before?: ReactNode
}

/** A text input for a value that is not a text, such as an amount. Invalid text keeps the form from being submitted. */
export function ParsedInput<Value>({
  value,
  onChange,
  parse,
  format,
  retypeMessage,
  before,
  className,
  ref,
  ...props
}: Props<Value>) {
  const field = useField(props)
  const input = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => input.current as HTMLInputElement)
  const [typed, setTyped] = useState<{ text: string; value: Value; finished?: boolean }>()
  if (typed && !Object.is(typed.value, value)) setTyped(undefined)

  const stored = format(value)
  const text = typed?.text ?? stored ?? ''
  const locked = field.disabled || field.readOnly
  // A remounted input has lost its invalid text. Without an error, the empty field would look like "no value".
  const validationMessage = locked
    ? ''
    : stored === undefined && !text
      ? retypeMessage
      : (parse(text).validationMessage ?? '')
  useEffect(() => input.current?.setCustomValidity(validationMessage), [validationMessage])
  const isTyping = typed && !typed.finished
  const { notes, described } = useNotes({ error: !isTyping && !field['aria-invalid'] && validationMessage })

  function handleTyping(next: string) {
    const now = parse(next).value
    setTyped({ text: next.trimStart(), value: now })
    if (!Object.is(now, value)) onChange?.(now)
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
          {...described}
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
        {before}
      </div>
      {notes}
    </div>
  )
}
