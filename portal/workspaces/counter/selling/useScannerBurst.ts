import { type RefObject, use, useEffect } from 'react'
import { EarlyBarcodes } from '#kit/loading/LoadingPage.tsx'

/** Longer than a scanner's gap between two keys, and too short for whoever types by hand to notice. */
const BURST_GAP_MS = 25

/**
 * A scanner's keys come faster than a slow computer can put each into the box, and its Enter would wait behind them all.
 * So digits are gathered, and written in one go at the next other key or pause. The box must be there from the start.
 */
export function useScannerBurst(searchInput: RefObject<HTMLInputElement | null>) {
  const early = use(EarlyBarcodes)
  useEffect(() => {
    const field = searchInput.current
    if (!field) return
    let digits = early.typed
    early.typed = ''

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
