import type { KeyboardEvent } from 'react'

/** In place of an amount or a quantity. Whoever has a hundred thousand millions writes them with marks. */
export const holdsBarcode = (text: string) => /\d{12}/.test(text)

/** For a field that takes a barcode: a scanner ends each with Enter, which would send a form that is half filled. */
export function enterGoesOn(event: KeyboardEvent<HTMLInputElement>) {
  if (event.key !== 'Enter') return
  event.preventDefault()
  const controls = [...(event.currentTarget.form?.elements ?? [])]
  const next = controls[controls.indexOf(event.currentTarget) + 1]
  if (next instanceof HTMLElement) next.focus()
}
