import { useEffect, useRef } from 'react'

/** For what takes the keyboard when `open` ends and has left it nowhere, as a form does that closes after its save. */
export function useFocusAfter<Target extends HTMLElement>(open: boolean) {
  const target = useRef<Target>(null)
  const wasOpen = useRef(open)
  useEffect(() => {
    const focused = document.activeElement
    const lost = focused === document.body || !focused?.checkVisibility()
    if (wasOpen.current && !open && lost) target.current?.focus({ preventScroll: true })
    wasOpen.current = open
  }, [open])
  return target
}
