import { useEffect, useImperativeHandle, useRef, useState } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { currencySign, formatTypedCents } from '#locale/formatNumbers.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { useField, useNotes } from './Field.tsx'
import { TextInput, type TextProps } from './TextInput.tsx'
import { type AmountRules, readTypedAmount, type TypedAmount } from './typedAmount.ts'

type Props = Omit<TextProps<'input'>, 'value' | 'onChange' | 'type' | 'inputMode' | 'min' | 'max'> &
  AmountRules & {
    /** Hand back exactly what `onChange` gave: any other value replaces what is being typed. */
    value: TypedAmount
    onChange?: (amount: TypedAmount) => void
    /** Its sign stands before the amount. */
    currency?: string
  }

/** Money in cents. Its form is not sent while the amount is `'invalid'`, nor while it is `required` and empty. */
export function AmountInput({ value, onChange, allowZero, allowNegative, currency, className, ref, ...props }: Props) {
  const t = useTexts(kitTexts)
  const field = useField(props)
  const input = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => input.current as HTMLInputElement)
  const [typed, setTyped] = useState<{ text: string; amount: TypedAmount; finished?: boolean }>()
  if (typed && typed.amount !== value) setTyped(undefined)

  const read = (text: string) => readTypedAmount(text, { allowZero, allowNegative }, t)
  const text = typed?.text ?? (typeof value === 'number' ? formatTypedCents(value) : '')
  const locked = field.disabled || field.readOnly
  // Drawn anew, the box has lost the text that could not be read; empty, it would pass for "no amount".
  const complaint = locked ? '' : value === 'invalid' && !text ? t('amount.again') : (read(text).complaint ?? '')
  useEffect(() => input.current?.setCustomValidity(complaint), [complaint])
  const halfTyped = typed && !typed.finished
  const { notes, described } = useNotes({ error: !halfTyped && !field['aria-invalid'] && complaint })

  function type(next: string) {
    const { amount } = read(next)
    setTyped({ text: next.trimStart(), amount })
    if (amount !== value) onChange?.(amount)
  }

  /** A good amount is written out in full, so the person sees how it was understood. */
  const finish = () => setTyped(typed?.amount === 'invalid' ? { ...typed, finished: true } : undefined)

  const sign = currency && currencySign(currency)
  return (
    <div className="grid min-w-0 content-start gap-1.5">
      <div className="relative">
        <TextInput
          {...field}
          {...described}
          ref={input}
          // The decimal keypad of some phones has no minus.
          inputMode={allowNegative ? 'text' : 'decimal'}
          value={text}
          onChange={type}
          onBlur={(event) => {
            finish()
            field.onBlur?.(event)
          }}
          onInvalid={finish}
          className={classNames('peer figures text-right', sign && (sign.length > 1 ? 'pl-11' : 'pl-7'), className)}
        />
        {sign && (
          <span className="pointer-events-none absolute inset-y-0 left-3 flex items-center text-muted text-note peer-disabled:opacity-40">
            {sign}
          </span>
        )}
      </div>
      {notes}
    </div>
  )
}
