/** Use as the `ref` of an element that should get the focus when it appears. The element needs `tabIndex={-1}`. */
export function focusAndScrollTo(element: HTMLElement | null) {
  element?.focus({ preventScroll: true })
  element?.scrollIntoView({ block: 'nearest' })
}
