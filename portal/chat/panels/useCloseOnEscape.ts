import { useEffect, useEffectEvent } from 'react'

/** Closes a panel on Escape, unless a dialog or menu above it has handled the key, or the user is typing in a field. */
export function useCloseOnEscape(close: () => void) {
  const closeOnEscape = useEffectEvent(({ key, defaultPrevented, target }: KeyboardEvent) => {
    const isTyping =
      target instanceof HTMLElement && (target.isContentEditable || target.matches('input,textarea,select'))
    if (key === 'Escape' && !defaultPrevented && !isTyping) close()
  })
  useEffect(() => {
    addEventListener('keydown', closeOnEscape)
    return () => removeEventListener('keydown', closeOnEscape)
  }, [])
}
