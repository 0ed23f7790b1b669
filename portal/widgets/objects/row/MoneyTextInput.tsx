import { useEffect, useRef, useState } from 'react'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { formatCentsForInput } from '#locale/formatNumbers.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import { type InputProps, READABLE_WHEN_DISABLED } from './ChoiceInput.tsx'

/** Text such as "1.234", which means about a thousand in some regions and about one in others. */
const AMBIGUOUS = /^\D*\d{1,3}[.,]\d{3}$/

/** An input for amounts. The server parses the text, so ambiguous text must have the format of the company's region. */
export function MoneyTextInput({ value, onChange, ...props }: InputProps) {
  const input = useRef<HTMLInputElement>(null)
  // Do not check the stored amount, which may have three decimals. Any other text was typed, perhaps before a reload.
  const [stored] = useState(value)
  const validationMessage = (AMBIGUOUS.test(value.trim()) && value !== stored && parseAmount(value).error) || ''
  useEffect(() => input.current?.setCustomValidity(validationMessage), [validationMessage])
  return (
    <TextInput
      {...props}
      ref={input}
      inputMode="decimal"
      placeholder={formatCentsForInput(123_456)}
      value={value}
      onChange={onChange}
      className={READABLE_WHEN_DISABLED}
    />
  )
}
