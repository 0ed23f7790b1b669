/**
 * When the focused control is removed or disabled, focus falls back to the page and the next Tab starts from the top.
 * These helpers move focus to a better place, unless the user has focused something else in the meantime:
 *
 *   useFocusAfterViewChange   after a form closes or a view is replaced: to the element with the returned `ref`
 *   useRestoreFocusAfterBusy  after a form was disabled while sending: to the control that had focus before
 *   useReturnFocusToOpener    after this component unmounts: to the element that opened it
 *   focusSectionOnUnmount     after an error message with a retry button disappears: to the card or tab around it
 */
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'

export function isFocusLost() {
  const focused = document.activeElement
  return focused === document.body || !focused?.checkVisibility()
}

const focusWithoutScrolling = (element: Element | null | undefined) =>
  element instanceof HTMLElement && element.focus({ preventScroll: true })

/**
 * Returns a `ref` for the element to focus when `view` changes. `view` is the name of the current view, or whether a
 * form is open. Opening a form does not move focus.
 */
export function useFocusAfterViewChange<Target extends HTMLElement>(view: string | boolean) {
  const target = useRef<Target>(null)
  const previous = useRef(view)
  useEffect(() => {
    if (previous.current && previous.current !== view && isFocusLost()) focusWithoutScrolling(target.current)
    previous.current = view
  }, [view])
  return target
}

/** When `busy` ends, focuses the control that had focus before. If that control is gone, focuses `fallback`. */
export function useRestoreFocusAfterBusy(busy: boolean, fallback?: RefObject<HTMLElement | null>) {
  const focusedBefore = useRef<Element | null>(null)
  useLayoutEffect(() => {
    if (busy) focusedBefore.current = document.activeElement
    else if (focusedBefore.current && isFocusLost()) {
      focusWithoutScrolling(focusedBefore.current)
      if (isFocusLost()) focusWithoutScrolling(fallback?.current)
    }
  }, [busy, fallback])
}

/**
 * When the component unmounts, focuses the element that opened it. If that element is gone, focuses the one that
 * `findFallback` returns.
 */
export function useReturnFocusToOpener(findFallback?: () => HTMLElement | null | undefined) {
  const [{ opener, fallback }] = useState({ opener: document.activeElement, fallback: findFallback })
  useEffect(
    () => () => {
      if (isFocusLost()) focusWithoutScrolling(opener?.isConnected && opener !== document.body ? opener : fallback?.())
    },
    [opener, fallback],
  )
}

/**
 * Use as the `ref` of an error message. When the message disappears with its focused button, focuses the card or tab
 * around it. If a whole conversation failed to load, there is none: the next key press goes to the composer.
 */
export const focusSectionOnUnmount = (message: HTMLElement | null) => () => {
  const section =
    message?.contains(document.activeElement) && message.closest<HTMLElement>('[role=group], [role=tabpanel], section')
  if (!section) return
  requestAnimationFrame(() => {
    if (!isFocusLost()) return
    if (!section.hasAttribute('tabindex')) section.tabIndex = -1
    focusWithoutScrolling(section)
  })
}
