import { type ComponentProps, useState } from 'react'
import { pasteConverted, TextInput } from '#kit/fields/TextInput.tsx'

/**
 * The weights of the two parts of a CBU. Each part ends with a check digit that makes its weighted sum a multiple of
 * ten.
 */
const CHECK_DIGIT_WEIGHTS = [
  [7, 1, 3, 9, 7, 1, 3, 1],
  [3, 9, 7, 1, 3, 9, 7, 1, 3, 9, 7, 1, 3, 1],
]

/**
 * Returns only the digits of a CBU, even if it was copied together with other words ("CBU: … Alias: …"). Any other text
 * is returned unchanged, such as an alias or an account of another country, which needs its dashes.
 */
function normalizeCbu(text: string) {
  const [, account = text] = /C[BV]U\D*([\d\s-]+)/i.exec(text) ?? []
  const cbu = account.replace(/[^\p{L}\p{N}]/gu, '')
  return /^\d{21,23}$/.test(cbu) ? cbu : text
}

/**
 * Returns whether a CBU has a wrong length or check digit, or was shortened by a spreadsheet to "2,85059E+21". Accounts
 * of other countries are shorter or contain letters, and never count as mistyped.
 */
function isMistypedCbu(cbu: string) {
  if (!/^\d{21,23}$/.test(cbu)) return /^[\d.,]+E\+\d+$/i.test(cbu.trim())
  const digits = [...cbu].map(Number)
  const sums = CHECK_DIGIT_WEIGHTS.map((weights) =>
    weights.reduce((sum, weight) => sum + weight * (digits.shift() ?? 0), 0),
  )
  return cbu.length !== 22 || sums.some((sum) => sum % 10)
}

/**
 * Pastes only the CBU, so that the user sees the account that will be saved. Text that was copied from an invoice or a
 * mail can contain an invisible second account.
 */
const pasteOnlyCbu = pasteConverted(normalizeCbu)

type Props = ComponentProps<typeof TextInput> & {
  /** An account that is accepted even with a wrong digit, because it is already saved. */
  savedValue?: string
}

/**
 * An input for a bank account. With a wrong digit, the form cannot be submitted, because money could go to another
 * account.
 */
export function CbuInput({ value, savedValue, onChange, ...props }: Props) {
  // Keep showing the text as the user typed it. If the program replaced it, the browser's undo would join two accounts
  // into one.
  const [typed, setTyped] = useState('')
  return (
    <TextInput
      inputMode="numeric"
      {...pasteOnlyCbu}
      {...props}
      value={normalizeCbu(typed) === value ? typed : value}
      onChange={(text) => {
        setTyped(text)
        onChange?.(normalizeCbu(text))
      }}
      ref={(input) =>
        input?.setCustomValidity(
          value !== savedValue && isMistypedCbu(normalizeCbu(value ?? ''))
            ? 'Ese CBU no existe: le falta un dígito, o tiene uno cambiado.'
            : '',
        )
      }
    />
  )
}
