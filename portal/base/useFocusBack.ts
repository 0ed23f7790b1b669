import { type RefObject, useLayoutEffect, useRef } from 'react'

/**
 * A form that rests while it is sent disables its controls, which drops the keyboard's focus on the page. When it goes
 * on, the focus goes back to where it was, or to `place` if the work took that control away.
 */
export function useFocusBack(resting: boolean, place?: RefObject<HTMLElement | null>) {
  const held = useRef<Element | null>(null)
  useLayoutEffect(() => {
    const isLost = () => document.activeElement === document.body
    if (resting) held.current = document.activeElement
    else if (held.current && isLost()) {
      if (held.current instanceof HTMLElement) held.current.focus({ preventScroll: true })
      if (isLost()) place?.current?.focus({ preventScroll: true })
    }
  }, [resting, place])
}
