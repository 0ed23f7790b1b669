import type { KeyboardEvent } from 'react'

/**
 * Returns an `onKeyDown` handler that closes a form when the user presses Escape. If a list or calendar is open inside
 * the form, Escape closes only that.
 */
export const closeFormOnEscape = (close: () => void) => (event: KeyboardEvent) => {
  if (event.key !== 'Escape' || event.defaultPrevented) return
  // Keep the same key press from also closing the dialog or drawer that contains the form.
  event.preventDefault()
  close()
}
