/** A `ref` for what has just appeared, perhaps under the composer or below the edge of a dialog. */
export function bringIntoView(element: Element | null) {
  element?.scrollIntoView({ block: 'nearest' })
}
