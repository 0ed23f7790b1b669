import { useEffect, useEffectEvent } from 'react'

/** The shortest barcode in use. A shorter number may as well be an amount. */
const MIN_BARCODE_LENGTH = 8
/** No till counts a hundred thousand millions. */
const TOO_LONG_FOR_AMOUNT = /\d{12,}$/

type IsKnown = (code: string) => boolean
type TextField = HTMLInputElement | HTMLTextAreaElement

function codeAtEnd(field: TextField, isKnown?: IsKnown) {
  const { value, inputMode } = field
  // A message to the assistant may end with a code, or name a product by its SKU alone. Nobody types a barcode alone.
  if (field instanceof HTMLTextAreaElement) return /^\d{8,}$/.test(value) && isKnown?.(value) ? value : undefined
  const isAmountField = inputMode === 'decimal'
  for (let at = 0; at < value.length; at += 1) {
    const code = value.slice(at)
    const isCode = code.length >= MIN_BARCODE_LENGTH || (isAmountField && /[a-z]/i.test(code))
    if (isCode && isKnown?.(code)) return code
  }
  return isAmountField ? TOO_LONG_FOR_AMOUNT.exec(value)?.[0] : undefined
}

/**
 * A code scanned while a form's field has the focus would pass for a payment, a discount or the counted cash. At its
 * closing Enter it is taken out of the field again and given to `onCode`, and the form is not sent. So is one that is
 * scanned over an open question, where it would be lost unseen, and one that would go to the assistant as a message.
 */
export function useMisplacedScans(onCode: (code: string) => void, isKnown?: IsKnown) {
  const removeCode = useEffectEvent((event: KeyboardEvent, field: TextField, earlier = '') => {
    const code = codeAtEnd(field, isKnown)
    if (!code) return
    event.preventDefault()
    event.stopPropagation()
    // With nothing before it, the code has replaced a selected text. React would overlook an assignment to `value`.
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
