/** Use as a `ref`: scrolls to an element that appears out of view, for example behind the chat's composer. */
export function bringIntoView(element: Element | null) {
  element?.scrollIntoView({ block: 'nearest' })
}

/**
 * Focuses an element that the user has moved. Scrolls to it only if the user moved it with the keyboard: a mouse user
 * is already looking at what to click next.
 */
export function focusElementAfterMove(element: HTMLElement | null | undefined) {
  element?.focus({ preventScroll: true })
  if (element?.matches(':focus-visible')) bringIntoView(element)
}
