import { useEffect, useRef, useState } from 'react'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { formatTypedCents } from '#locale/formatNumbers.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import { type InputProps, READABLE_WHEN_DISABLED } from './ChoiceInput.tsx'

/**
 * An input for amounts. The server gets the text as typed. Text that is no amount in the company's region is rejected
 * here, because "1.234" is a thousand in some regions and 1.23 in others.
 */
export function MoneyTextInput({ value, onChange, ...props }: InputProps) {
  const input = useRef<HTMLInputElement>(null)
  // Check only typed text: a stored amount may have more decimals.
  const [typed, setTyped] = useState<string>()
  const validationMessage = (value.trim() && value === typed && parseAmount(value).error) || ''
  useEffect(() => input.current?.setCustomValidity(validationMessage), [validationMessage])
  return (
    <TextInput
      {...props}
      ref={input}
      inputMode="decimal"
      placeholder={formatTypedCents(123_456)}
      value={value}
      onChange={(text) => {
        setTyped(text)
        onChange(text)
      }}
      className={READABLE_WHEN_DISABLED}
    />
  )
}
