/** Use as a `ref`: scrolls an element into view when it appears, for example from under the composer. */
export function bringIntoView(element: Element | null) {
  element?.scrollIntoView({ block: 'nearest' })
}

/**
 * Focuses an element that the user has moved. Scrolls to it only if the user moved it with the keyboard: with the
 * mouse, the user is already looking at the next element.
 */
export function focusMovedElement(element: HTMLElement | null | undefined) {
  element?.focus({ preventScroll: true })
  if (element?.matches(':focus-visible')) bringIntoView(element)
}
