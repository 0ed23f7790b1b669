import { useEffect, useEffectEvent } from 'react'

/** The shortest barcodes on products (EAN-8) have 8 digits. A shorter number may be an amount. */
const MIN_BARCODE_LENGTH = 8
/** A number of 12 or more digits cannot be an amount, so it must be a scanned code. */
const TOO_LONG_FOR_AMOUNT = /\d{12,}$/

type IsKnownCode = (code: string) => boolean
type TextField = HTMLInputElement | HTMLTextAreaElement

function findScannedCode(field: TextField, isKnown?: IsKnownCode) {
  const { value, inputMode } = field
  // A text area is the assistant's input. A typed message may end with a code or be just an SKU, so treat it as a scan
  // only if it is nothing but a known barcode.
  if (field instanceof HTMLTextAreaElement) return /^\d{8,}$/.test(value) && isKnown?.(value) ? value : undefined
  const isAmountField = inputMode === 'decimal'
  for (let start = 0; start < value.length; start += 1) {
    const code = value.slice(start)
    const isCode = code.length >= MIN_BARCODE_LENGTH || (isAmountField && /[a-z]/i.test(code))
    if (isCode && isKnown?.(code)) return code
  }
  return isAmountField ? TOO_LONG_FOR_AMOUNT.exec(value)?.[0] : undefined
}

/**
 * Handles barcodes that are scanned into a form field, the assistant's input or an open dialog. At the scanner's final
 * Enter, removes the code from the field and passes it to `onCode`. Otherwise the code would be saved as an amount or
 * sent as a message.
 */
export function useHandleMisplacedScans(onCode: (code: string) => void, isKnown?: IsKnownCode) {
  const removeCode = useEffectEvent((event: KeyboardEvent, field: TextField, earlier = '') => {
    const code = findScannedCode(field, isKnown)
    if (!code) return
    event.preventDefault()
    event.stopPropagation()
    // If there is no text before the code, the code has replaced a selected text: restore that text. Do not assign to
    // `value`, because React would not notice the change.
    field.setRangeText(field.value.slice(0, -code.length) || earlier, 0, field.value.length, 'end')
    field.dispatchEvent(new Event('input', { bubbles: true }))
    onCode(code)
  })
  const handleScanOverDialog = useEffectEvent((typed: string) => {
    if (isKnown && (isKnown(typed) || TOO_LONG_FOR_AMOUNT.test(typed))) onCode(typed)
  })

  useEffect(() => {
    let earlier = ''
    let typedOverDialog = ''
    function rememberValue({ target }: FocusEvent) {
      typedOverDialog = ''
      if (target instanceof HTMLInputElement) earlier = target.value
    }
    function handleKeyDown(event: KeyboardEvent) {
      const { key, target } = event
      if (target instanceof Element && target.matches('[role=dialog]')) {
        if (key.length === 1) typedOverDialog += key
        if (key !== 'Enter') return
        handleScanOverDialog(typedOverDialog)
        typedOverDialog = ''
      }
      if (key !== 'Enter') return
      if (target instanceof HTMLTextAreaElement) removeCode(event, target)
      if (!(target instanceof HTMLInputElement)) return
      if (target.type === 'text' && target.closest('[role=tabpanel] form')) removeCode(event, target, earlier)
    }
    document.addEventListener('focusin', rememberValue)
    document.addEventListener('keydown', handleKeyDown, true)
    return () => {
      document.removeEventListener('focusin', rememberValue)
      document.removeEventListener('keydown', handleKeyDown, true)
    }
  }, [])
}

export const SCANNED_CODE_ERROR = 'Se leyó un código de barras en lugar de un importe. No se registró nada.'
