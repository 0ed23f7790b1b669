import { useSyncExternalStore } from 'react'
import { isFocusTheftBlocked } from './hasUserInput.ts'

function subscribeToFocus(notify: () => void) {
  const listening = new AbortController()
  const options = { capture: true, signal: listening.signal }
  addEventListener('focusin', notify, options)
  // Wait until the event has ended, because the next field may be for a password, too.
  addEventListener('focusout', () => setTimeout(notify), options)
  return () => listening.abort()
}

/**
 * Returns whether the user is in a password field while a page could take the focus. `preventFocusTheft` is not enough
 * for a password: a page that keeps the portal busy at that moment receives whatever the user types.
 */
export const useIsTypingPassword = () =>
  useSyncExternalStore(
    subscribeToFocus,
    () => !isFocusTheftBlocked() && document.activeElement?.matches('[type=password]') === true,
  )
