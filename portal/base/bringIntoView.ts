/** A `ref` for what has just appeared, perhaps under the composer or below the edge of a dialog. */
export function bringIntoView(element: Element | null) {
  element?.scrollIntoView({ block: 'nearest' })
}

/** The focus goes to what has changed place. Whoever moved it with the mouse is looking at the next one, and not there. */
export function bringToFocus(element: HTMLElement | null | undefined) {
  element?.focus({ preventScroll: true })
  if (element?.matches(':focus-visible')) bringIntoView(element)
}
