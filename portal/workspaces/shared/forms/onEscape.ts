import type { KeyboardEvent } from 'react'

/**
 * Returns an `onKeyDown` handler that closes a form in the page on Escape. An open list or calendar inside handles the
 * key first.
 */
export const onEscape = (close: () => void) => (event: KeyboardEvent) => {
  if (event.key !== 'Escape' || event.defaultPrevented) return
  // Otherwise the same key press would also close the dialog or drawer that contains the form.
  event.preventDefault()
  close()
}
