import type { ComponentProps } from 'react'
import { TextInput } from '#kit/fields/TextInput.tsx'

/** The last digit of each part makes its weighted sum end in zero. */
const PARTS = [
  [7, 1, 3, 9, 7, 1, 3, 1],
  [3, 9, 7, 1, 3, 9, 7, 1, 3, 9, 7, 1, 3, 1],
]

/** Other countries' accounts are shorter, or have letters, and pass. */
function isMistyped(typed: string) {
  const cbu = typed.replace(/[\s-]/g, '')
  if (!/^\d{21,23}$/.test(cbu)) return false
  const digits = [...cbu].map(Number)
  const sums = PARTS.map((weights) => weights.reduce((sum, weight) => sum + weight * (digits.shift() ?? 0), 0))
  return cbu.length !== 22 || sums.some((sum) => sum % 10)
}

/** An account that is paid into. A wrong digit would reach every customer who copies it, or the bank's file. */
export const CbuInput = (props: ComponentProps<typeof TextInput>) => (
  <TextInput
    inputMode="numeric"
    {...props}
    ref={(box) =>
      box?.setCustomValidity(
        isMistyped(props.value ?? '') ? 'Ese CBU no existe: le falta un dígito, o tiene uno cambiado.' : '',
      )
    }
  />
)
