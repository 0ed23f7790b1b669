import { useCallback, useEffect, useRef } from 'react'
import { isAutoFocusAllowed } from '#base/isAutoFocusAllowed.ts'
import { focusedElementHandlesKeyPresses, isTypedOutsideFields } from '#base/typing.ts'

/**
 * Moves the focus to the search box when a character is typed outside a field. Otherwise the final Enter of a barcode
 * scanner would click the focused button.
 */
export function useFocusSearchOnTyping() {
  const searchInput = useRef<HTMLInputElement>(null)
  const focusSearch = useCallback(() => {
    searchInput.current?.focus({ preventScroll: true })
    searchInput.current?.select()
  }, [])

  /**
   * Returns the focus to the search box. Call this after each manual step. On a touch screen, closes the on-screen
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
    if (!focusedElementHandlesKeyPresses()) focusSearchAfterStep()
    document.addEventListener('keydown', handleKeyDown, true)
    return () => document.removeEventListener('keydown', handleKeyDown, true)
  }, [focusSearch, focusSearchAfterStep])

  return { searchInput, focusSearchAfterStep }
}
