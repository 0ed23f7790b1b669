import { type RefObject, use, useEffect } from 'react'
import { BarcodesBeforeLoad } from '#kit/loading/LoadingPage.tsx'

/**
 * The pause that ends a scan. It is longer than the gap between two keys of a scanner, but too short to be noticed
 * while typing.
 */
const BURST_GAP_MS = 25

/**
 * Collects the digits of a scan and writes them into the search box together. Writing each digit separately would be
 * too slow on some computers, and would delay the scanner's final Enter. Mount this hook together with the search box.
 */
export function useBatchedScannerInput(searchInput: RefObject<HTMLInputElement | null>) {
  const early = use(BarcodesBeforeLoad)
  useEffect(() => {
    const field = searchInput.current
    if (!field) return
    let digits = early.partialCode
    early.partialCode = ''

    const writeDigits = () => {
      clearTimeout(pause)
      if (!digits) return
      field.setRangeText(digits, field.selectionStart ?? 0, field.selectionEnd ?? 0, 'end')
      digits = ''
      field.dispatchEvent(new Event('input', { bubbles: true }))
    }
    let pause = setTimeout(writeDigits, BURST_GAP_MS)

    function handleKeyDown(event: KeyboardEvent) {
      const { key, ctrlKey, metaKey, altKey, repeat, isComposing } = event
      const isDigit = /^\d$/.test(key) && !(ctrlKey || metaKey || altKey || repeat || isComposing)
      if (!isDigit) return writeDigits()
      event.preventDefault()
      digits += key
      clearTimeout(pause)
      pause = setTimeout(writeDigits, BURST_GAP_MS)
    }

    field.addEventListener('keydown', handleKeyDown)
    field.addEventListener('blur', writeDigits)
    return () => {
      clearTimeout(pause)
      field.removeEventListener('keydown', handleKeyDown)
      field.removeEventListener('blur', writeDigits)
    }
  }, [searchInput, early])
}
