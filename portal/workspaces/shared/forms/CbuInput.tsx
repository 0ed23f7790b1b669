import { type ComponentProps, useState } from 'react'
import { TextInput } from '#kit/fields/TextInput.tsx'

/** The last digit of each part makes its weighted sum end in zero. */
const CHECK_DIGIT_WEIGHTS = [
  [7, 1, 3, 9, 7, 1, 3, 1],
  [3, 9, 7, 1, 3, 9, 7, 1, 3, 9, 7, 1, 3, 1],
]

/**
 * Copied from a bank's page it has blanks and dashes, which no bank's file takes. Another country's account needs them, and
 * so does an alias, which may begin like a number.
 */
function normalizeCbu(text: string) {
  const cbu = text.replace(/[\s-]/g, '')
  return /^\d{21,23}$/.test(cbu) ? cbu : text
}

/** Other countries' accounts are shorter, or have letters, and pass. */
function isMistyped(cbu: string) {
  if (!/^\d{21,23}$/.test(cbu)) return false
  const digits = [...cbu].map(Number)
  const sums = CHECK_DIGIT_WEIGHTS.map((weights) =>
    weights.reduce((sum, weight) => sum + weight * (digits.shift() ?? 0), 0),
  )
  return cbu.length !== 22 || sums.some((sum) => sum % 10)
}

/** A bank account. In a form a wrong digit is refused: it would reach every customer who copies it, or the bank's file. */
export function CbuInput({ value, onChange, ...props }: ComponentProps<typeof TextInput>) {
  // The box keeps what was typed: after a text that we put there, the browser's undo joins two accounts into one.
  const [typed, setTyped] = useState('')
  return (
    <TextInput
      inputMode="numeric"
      {...props}
      value={normalizeCbu(typed) === value ? typed : value}
      onChange={(text) => {
        setTyped(text)
        onChange?.(normalizeCbu(text))
      }}
      ref={(input) =>
        input?.setCustomValidity(
          isMistyped(normalizeCbu(value ?? '')) ? 'Ese CBU no existe: le falta un dígito, o tiene uno cambiado.' : '',
        )
      }
    />
  )
}
