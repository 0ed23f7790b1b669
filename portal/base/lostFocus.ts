/**
 * A control that goes away or is disabled drops the keyboard's focus on the page, and the next Tab starts from the top.
 * These lead it on, and never take it from where someone has gone meanwhile:
 *
 *   useFocusAfterSwitch   a form has closed, or a view has given way to the next: to the element that gets the `ref`
 *   useFocusAfterRest     a form has rested while it was sent: to the control that had it
 *   useFocusAfterClose    this part itself has gone: to what opened it
 *   keepPlace             a failure has gone with its retry button: to the card or the tab that had failed
 */
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'

export function isFocusLost() {
  const focused = document.activeElement
  return focused === document.body || !focused?.checkVisibility()
}

const focus = (element: Element | null | undefined) =>
  element instanceof HTMLElement && element.focus({ preventScroll: true })

/** `shown` is the name of the view, or whether the form is open; opening one leads nowhere. */
export function useFocusAfterSwitch<Target extends HTMLElement>(shown: string | boolean) {
  const target = useRef<Target>(null)
  const before = useRef(shown)
  useEffect(() => {
    if (before.current && before.current !== shown && isFocusLost()) focus(target.current)
    before.current = shown
  }, [shown])
  return target
}

/** To `place` if the work took the control away. */
export function useFocusAfterRest(resting: boolean, place?: RefObject<HTMLElement | null>) {
  const held = useRef<Element | null>(null)
  useLayoutEffect(() => {
    if (resting) held.current = document.activeElement
    else if (held.current && isFocusLost()) {
      focus(held.current)
      if (isFocusLost()) focus(place?.current)
    }
  }, [resting, place])
}

/** To the refuge if what opened it has gone too. */
export function useFocusAfterClose(findRefuge?: () => HTMLElement | null | undefined) {
  const [{ opener, refuge }] = useState({ opener: document.activeElement, refuge: findRefuge })
  useEffect(
    () => () => {
      if (isFocusLost()) focus(opener?.isConnected && opener !== document.body ? opener : refuge?.())
    },
    [opener, refuge],
  )
}

/** The `ref` of the failure's box. A whole page takes no focus, since a chat's next letters belong to its composer. */
export const keepPlace = (box: HTMLElement | null) => () => {
  const place =
    box?.contains(document.activeElement) && box.closest<HTMLElement>('[role=group], [role=tabpanel], section')
  if (!place) return
  requestAnimationFrame(() => {
    if (!isFocusLost()) return
    if (!place.hasAttribute('tabindex')) place.tabIndex = -1
    focus(place)
  })
}
