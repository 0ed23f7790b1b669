import type { KeyboardEvent } from 'react'

/**
 * Whether a barcode was scanned into a field for an amount or a quantity. Nobody types twelve digits without
 * separators.
 */
export const containsBarcode = (text: string) => /\d{12}/.test(text)

/**
 * For the `onKeyDown` of a barcode field. A scanner sends Enter after each code, which would submit the form too early.
 */
export function focusNextFieldOnEnter(event: KeyboardEvent<HTMLInputElement>) {
  if (event.key !== 'Enter') return
  event.preventDefault()
  const controls = [...(event.currentTarget.form?.elements ?? [])]
  const next = controls[controls.indexOf(event.currentTarget) + 1]
  if (next instanceof HTMLElement) next.focus()
}
