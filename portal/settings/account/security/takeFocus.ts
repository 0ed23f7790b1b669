/** As a `ref`: what has just appeared is brought into view and read out. The element needs `tabIndex={-1}`. */
export function takeFocus(element: HTMLElement | null) {
  element?.focus({ preventScroll: true })
  element?.scrollIntoView({ block: 'nearest' })
}
