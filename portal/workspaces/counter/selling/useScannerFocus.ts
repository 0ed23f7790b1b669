import { useCallback, useEffect, useRef } from 'react'
import { mayTakeFocus } from '#base/mayTakeFocus.ts'
import { isKeyboardInUse, isTypedOutsideFields } from '#base/typing.ts'

/**
 * A scanner types wherever the focus is, and its closing Enter would press whichever button has it. So while the counter
 * is in sight, a character typed outside a field goes to the search box.
 */
export function useScannerFocus() {
  const searchInput = useRef<HTMLInputElement>(null)
  const focusSearch = useCallback(() => {
    searchInput.current?.focus({ preventScroll: true })
    searchInput.current?.select()
  }, [])

  /** After each step by hand. A touch screen's keyboard goes away instead, and leaves the ticket in sight. */
  const focusSearchAfterStep = useCallback(() => {
    if (mayTakeFocus()) focusSearch()
    else if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
  }, [focusSearch])

  useEffect(() => {
    function handleKeyDown(event: KeyboardEvent) {
      if (!isTypedOutsideFields(event)) return
      event.stopPropagation()
      focusSearch()
    }
    if (!isKeyboardInUse()) focusSearchAfterStep()
    document.addEventListener('keydown', handleKeyDown, true)
    return () => document.removeEventListener('keydown', handleKeyDown, true)
  }, [focusSearch, focusSearchAfterStep])

  return { searchInput, focusSearchAfterStep }
}
