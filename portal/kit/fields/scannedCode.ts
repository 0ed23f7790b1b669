import type { KeyboardEvent } from 'react'

/** For a field that takes a barcode: a scanner ends each with Enter, which would send a form that is half filled. */
export function enterGoesOn(event: KeyboardEvent<HTMLInputElement>) {
  if (event.key !== 'Enter') return
  event.preventDefault()
  const controls = [...(event.currentTarget.form?.elements ?? [])]
  const next = controls[controls.indexOf(event.currentTarget) + 1]
  if (next instanceof HTMLElement) next.focus()
}
