import { useLayoutEffect, useRef } from 'react'

/**
 * A form that rests while it is sent disables its controls, which drops the keyboard's focus on the page. When it goes
 * on, the focus goes back to where it was.
 */
export function useFocusBack(resting: boolean) {
  const held = useRef<Element | null>(null)
  useLayoutEffect(() => {
    if (resting) held.current = document.activeElement
    else if (document.activeElement === document.body && held.current instanceof HTMLElement)
      held.current.focus({ preventScroll: true })
  }, [resting])
}
