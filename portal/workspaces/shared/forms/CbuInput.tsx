import type { ComponentProps } from 'react'
import { TextInput } from '#kit/fields/TextInput.tsx'

/** The last digit of each part makes its weighted sum end in zero. */
const PARTS = [
  [7, 1, 3, 9, 7, 1, 3, 1],
  [3, 9, 7, 1, 3, 9, 7, 1, 3, 9, 7, 1, 3, 1],
]

/** Copied from a bank's page it has blanks and dashes, which no bank's file takes. An alias keeps its own. */
const tidied = (text = '') => (/^[\d\s-]+$/.test(text) ? text.replace(/\D/g, '') : text)

/** Other countries' accounts are shorter, or have letters, and pass. */
function isMistyped(cbu: string) {
  if (!/^\d{21,23}$/.test(cbu)) return false
  const digits = [...cbu].map(Number)
  const sums = PARTS.map((weights) => weights.reduce((sum, weight) => sum + weight * (digits.shift() ?? 0), 0))
  return cbu.length !== 22 || sums.some((sum) => sum % 10)
}

/** A bank account. In a form a wrong digit is refused: it would reach every customer who copies it, or the bank's file. */
export const CbuInput = ({ onChange, ...props }: ComponentProps<typeof TextInput>) => (
  <TextInput
    inputMode="numeric"
    {...props}
    onChange={(text) => onChange?.(tidied(text))}
    ref={(box) =>
      box?.setCustomValidity(
        isMistyped(tidied(props.value ?? '')) ? 'Ese CBU no existe: le falta un dígito, o tiene uno cambiado.' : '',
      )
    }
  />
)
