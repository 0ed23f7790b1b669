import { type ReactNode, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { runAfterMouseUp } from '#base/mouseButton.ts'
import { classNames } from '#core/ui/classNames.ts'
import { useFieldProps, useHintAndError } from './Field.tsx'
import { TextInput, type TextProps } from './TextInput.tsx'

export type ParsedInputProps<Value> = Omit<TextProps<'input'>, 'value' | 'onChange' | 'type' | 'min' | 'max'> & {
  /**
   * Pass back exactly the value that `onChange` has passed. Any other value replaces the text that the user is typing.
   */
  value: Value
  onChange?: (value: Value) => void
}

type Props<Value> = ParsedInputProps<Value> & {
  parse: (text: string) => { value: Value; validationMessage?: string }
  /** Returns undefined if the value stands for an invalid text. */
  format: (value: Value) => string | undefined
  /**
   * The error message after a remount. The input has then lost its invalid text, so the user must type the value again.
   */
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
  // If the input was remounted, its invalid text is lost. Show an error, because the empty field would look as if there
  // were no value.
  const validationMessage = locked
    ? ''
    : formatted === undefined && !text
      ? retypeMessage
      : (parse(text).validationMessage ?? '')
  useEffect(() => input.current?.setCustomValidity(validationMessage), [validationMessage])
  const isTyping = typed && !typed.finished
  const { notes, ariaProps } = useHintAndError({ error: !isTyping && !field['aria-invalid'] && validationMessage })

  function applyTypedText(newText: string) {
    const parsed = parse(newText).value
    setTyped({ text: newText.trimStart(), value: parsed })
    if (!Object.is(parsed, value)) onChange?.(parsed)
  }

  /**
   * Called when the user leaves the field. Formats a valid value, so that the user sees how it was understood. If the
   * value is invalid, shows the error.
   */
  function finishTyping() {
    if (!typed || format(typed.value) !== undefined) return setTyped(undefined)
    runAfterMouseUp(() => setTyped((now) => now && { ...now, finished: true }))
  }

  return (
    <div className="grid min-w-0 content-start gap-1.5">
      <div className="relative">
        <TextInput
          {...field}
          {...ariaProps}
          ref={input}
          value={text}
          onChange={applyTypedText}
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
