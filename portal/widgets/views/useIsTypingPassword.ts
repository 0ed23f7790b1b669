import { useSyncExternalStore } from 'react'

function subscribeToFocus(notify: () => void) {
  const listening = new AbortController()
  const options = { capture: true, signal: listening.signal }
  addEventListener('focusin', notify, options)
  // Wait until the event has ended, because the next field may be for a password, too.
  addEventListener('focusout', () => setTimeout(notify), options)
  return () => listening.abort()
}

/**
 * Returns whether the user is in a field for a password or private key. `preventFocusTheft` is not enough there: a page
 * that keeps the portal busy at that moment receives whatever the user types. In the desktop program, too, a page can
 * take the focus for some seconds after a click in it.
 */
export const useIsTypingPassword = () =>
  useSyncExternalStore(
    subscribeToFocus,
    () => document.activeElement?.matches('[type=password], [data-secret]') === true,
  )
