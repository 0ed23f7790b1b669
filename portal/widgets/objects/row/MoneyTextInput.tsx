import { useEffect, useRef, useState } from 'react'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { formatCentsForInput } from '#locale/formatNumbers.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import { type InputProps, READABLE_WHEN_DISABLED } from './ChoiceInput.tsx'

/** Text such as "1.234", which means about a thousand in some regions and about one in others. */
const AMBIGUOUS_NUMBER = /^\D*\d{1,3}[.,]\d{3}$/

/**
 * An input for amounts. The server parses the text. So a number such as "1.234" must have the format of the company's
 * region.
 */
export function MoneyTextInput({ value, onChange, ...props }: InputProps) {
  const input = useRef<HTMLInputElement>(null)
  // Accept the stored amount as it is. It may look ambiguous because it has three decimals, but the user has not typed
  // it. Check any other text, even if the user typed it before a reload.
  const [stored] = useState(value)
  const validationMessage = (AMBIGUOUS_NUMBER.test(value.trim()) && value !== stored && parseAmount(value).error) || ''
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
