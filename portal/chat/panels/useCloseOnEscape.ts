import { useEffect } from 'react'

/** Escape closes one layer: a dialog or a menu over the panel marks the key as handled, and a field keeps it. */
export function useCloseOnEscape(close: () => void) {
  useEffect(() => {
    function closeOnEscape({ key, defaultPrevented, target }: KeyboardEvent) {
      const isTyping =
        target instanceof HTMLElement && (target.isContentEditable || target.matches('input,textarea,select'))
      if (key === 'Escape' && !defaultPrevented && !isTyping) close()
    }
    addEventListener('keydown', closeOnEscape)
    return () => removeEventListener('keydown', closeOnEscape)
  }, [close])
}
