import { type ReactNode, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { afterPress } from '#base/press.ts'
import { classNames } from '#core/ui/classNames.ts'
import { useField, useNotes } from './Field.tsx'
import { TextInput, type TextProps } from './TextInput.tsx'

export type ReadProps<Value> = Omit<TextProps<'input'>, 'value' | 'onChange' | 'type' | 'min' | 'max'> & {
  /** Hand back exactly what `onChange` gave: any other value replaces what is being typed. */
  value: Value
  onChange?: (value: Value) => void
}

type Props<Value> = ReadProps<Value> & {
  read: (text: string) => { value: Value; complaint?: string }
  /** Undefined for the value of a text that could not be read. */
  write: (value: Value) => string | undefined
  /** Asks for such a text once more. */
  again: string
  before?: ReactNode
}

/** A text box for a value that is no text. While what stands in it cannot be read, its form is not sent. */
export function ReadInput<Value>({
  value,
  onChange,
  read,
  write,
  again,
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

  const stored = write(value)
  const text = typed?.text ?? stored ?? ''
  const locked = field.disabled || field.readOnly
  // Drawn anew, the box has lost the text that could not be read; empty, it would pass for "none".
  const complaint = locked ? '' : stored === undefined && !text ? again : (read(text).complaint ?? '')
  useEffect(() => input.current?.setCustomValidity(complaint), [complaint])
  const halfTyped = typed && !typed.finished
  const { notes, described } = useNotes({ error: !halfTyped && !field['aria-invalid'] && complaint })

  function type(next: string) {
    const now = read(next).value
    setTyped({ text: next.trimStart(), value: now })
    if (!Object.is(now, value)) onChange?.(now)
  }

  /** A good value is written out in full, so the person sees how it was understood. */
  function finish() {
    if (!typed || write(typed.value) !== undefined) return setTyped(undefined)
    afterPress(() => setTyped((now) => now && { ...now, finished: true }))
  }

  return (
    <div className="grid min-w-0 content-start gap-1.5">
      <div className="relative">
        <TextInput
          {...field}
          {...described}
          ref={input}
          value={text}
          onChange={type}
          onBlur={(event) => {
            finish()
            field.onBlur?.(event)
          }}
          onInvalid={finish}
          className={classNames('peer figures text-right', className)}
        />
        {before}
      </div>
      {notes}
    </div>
  )
}
