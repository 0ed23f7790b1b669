import { useCallback, useEffect, useRef } from 'react'
import { isAutoFocusAllowed } from '#base/isAutoFocusAllowed.ts'
import { isKeyboardInUse, isTypedOutsideFields } from '#base/typing.ts'

/**
 * Moves the focus to the search box when a character is typed outside a field. A barcode scanner types wherever the
 * focus is, and its final Enter would click the focused button.
 */
export function useScannerFocus() {
  const searchInput = useRef<HTMLInputElement>(null)
  const focusSearch = useCallback(() => {
    searchInput.current?.focus({ preventScroll: true })
    searchInput.current?.select()
  }, [])

  /**
   * Call this after each manual step: it returns the focus to the search box. On a touch screen it closes the on-screen
   * keyboard instead, which would hide the ticket.
   */
  const focusSearchAfterStep = useCallback(() => {
    if (isAutoFocusAllowed()) focusSearch()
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
