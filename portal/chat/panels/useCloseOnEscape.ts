import { useEffect, useEffectEvent } from 'react'

/** Escape closes one layer: a dialog or a menu over the panel marks the key as handled, and a field keeps it. */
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
