import type { KeyboardEvent } from 'react'

/** Whether a barcode was scanned into an amount or a quantity. Nobody types twelve digits without separators. */
export const containsBarcode = (text: string) => /\d{12}/.test(text)

/** `onKeyDown` for barcode fields: a scanner sends Enter after each code, which would submit a half-filled form. */
export function focusNextFieldOnEnter(event: KeyboardEvent<HTMLInputElement>) {
  if (event.key !== 'Enter') return
  event.preventDefault()
  const controls = [...(event.currentTarget.form?.elements ?? [])]
  const next = controls[controls.indexOf(event.currentTarget) + 1]
  if (next instanceof HTMLElement) next.focus()
}
