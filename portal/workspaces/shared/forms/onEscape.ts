import type { KeyboardEvent } from 'react'

/** As the `onKeyDown` of a form that opens in the page: Escape puts it away. A list or a calendar over it goes first. */
export const onEscape = (close: () => void) => (event: KeyboardEvent) => {
  if (event.key !== 'Escape' || event.defaultPrevented) return
  // Else the same key would go on to close what holds the form.
  event.preventDefault()
  close()
}
