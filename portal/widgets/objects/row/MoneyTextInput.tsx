import { useEffect, useRef, useState } from 'react'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { formatCentsForInput } from '#locale/formatNumbers.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import { type InputProps, READABLE_WHEN_DISABLED } from './ChoiceInput.tsx'

/**
 * An input for amounts. Rejects text that is not a valid amount in the company's region, because the server receives
 * the text as typed, and "1.234" means about a thousand in some regions and about one in others.
 */
export function MoneyTextInput({ value, onChange, ...props }: InputProps) {
  const input = useRef<HTMLInputElement>(null)
  // Do not check the stored amount, which may have more decimals than are allowed here. Any other text was typed, perhaps
  // before a reload.
  const [stored] = useState(value)
  const validationMessage = (value.trim() && value !== stored && parseAmount(value).error) || ''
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
