import { useCallback, useEffect, useRef } from 'react'
import { mayTakeFocus } from '#base/mayTakeFocus.ts'

const TAKES_KEYS =
  'input, textarea, [contenteditable], [role=dialog], [role=alertdialog], [role=menu], [role=listbox], [role=combobox][aria-expanded=true]'

/**
 * A scanner types wherever the focus is, and its closing Enter would press whichever button has it. So while the counter
 * is in sight, a character typed outside a field goes to the search box.
 */
export function useScannerFocus() {
  const box = useRef<HTMLInputElement>(null)
  const focusSearch = useCallback(() => {
    box.current?.focus({ preventScroll: true })
    box.current?.select()
  }, [])

  /** After each step by hand. A touch screen's keyboard goes away instead, and leaves the ticket in sight. */
  const backToSearch = useCallback(() => {
    if (mayTakeFocus()) focusSearch()
    else if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
  }, [focusSearch])

  useEffect(() => {
    function lead(event: KeyboardEvent) {
      const { key, ctrlKey, metaKey, altKey, target } = event
      if (!/^\S$/.test(key) || ctrlKey || metaKey || altKey || !(target instanceof Element)) return
      if (target.closest(TAKES_KEYS)) return
      // A closed selector finds its options by their first letter; none begins with a digit.
      if (target.matches('[role=combobox]') && !/\d/.test(key)) return
      event.stopPropagation()
      focusSearch()
    }
    backToSearch()
    document.addEventListener('keydown', lead, true)
    return () => document.removeEventListener('keydown', lead, true)
  }, [focusSearch, backToSearch])

  return { box, backToSearch }
}
