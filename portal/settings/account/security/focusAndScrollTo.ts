/** Use as a `ref`: focuses an element that has just appeared and scrolls to it. The element needs `tabIndex={-1}`. */
export function focusAndScrollTo(element: HTMLElement | null) {
  element?.focus({ preventScroll: true })
  element?.scrollIntoView({ block: 'nearest' })
}
