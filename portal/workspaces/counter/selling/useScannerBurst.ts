import { type RefObject, use, useEffect } from 'react'
import { EarlyBarcodes } from '#kit/loading/LoadingPage.tsx'

/** Longer than a scanner's gap between two keys, and too short for whoever types by hand to notice. */
const BURST_GAP_MS = 25

/**
 * A scanner's keys come faster than a slow computer can put each into the box, and its Enter would wait behind them all.
 * So digits are gathered, and written in one go at the next other key or pause. The box must be there from the start.
 */
export function useScannerBurst(box: RefObject<HTMLInputElement | null>) {
  const early = use(EarlyBarcodes)
  useEffect(() => {
    const field = box.current
    if (!field) return
    let gathered = early.typed
    early.typed = ''

    const write = () => {
      clearTimeout(pause)
      if (!gathered) return
      field.setRangeText(gathered, field.selectionStart ?? 0, field.selectionEnd ?? 0, 'end')
      gathered = ''
      field.dispatchEvent(new Event('input', { bubbles: true }))
    }
    let pause = setTimeout(write, BURST_GAP_MS)

    function gather(event: KeyboardEvent) {
      const { key, ctrlKey, metaKey, altKey, repeat, isComposing } = event
      const isDigit = /^\d$/.test(key) && !(ctrlKey || metaKey || altKey || repeat || isComposing)
      if (!isDigit) return write()
      event.preventDefault()
      gathered += key
      clearTimeout(pause)
      pause = setTimeout(write, BURST_GAP_MS)
    }

    field.addEventListener('keydown', gather)
    field.addEventListener('blur', write)
    return () => {
      clearTimeout(pause)
      field.removeEventListener('keydown', gather)
      field.removeEventListener('blur', write)
    }
  }, [box, early])
}
