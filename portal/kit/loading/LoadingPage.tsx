import { createContext, use, useEffect } from 'react'
import { isKeyboardInUse, isTypedOutsideFields } from '#base/typing.ts'
import { PageSkeleton } from './PageSkeleton.tsx'

/**
 * What was scanned on this visit before there was anything to take it, and the beginning of a code that is still being
 * scanned. Take it in an effect: while the page is only being drawn, more goes on coming in.
 */
export const EarlyBarcodes = createContext({ codes: [] as string[], typed: '' })

/** The shape of a page that is on its way. Nobody at a counter waits for it with the scanner, so the codes are kept. */
export function LoadingPage() {
  const early = use(EarlyBarcodes)
  useEffect(() => {
    function collectBarcode(event: KeyboardEvent) {
      if (isTypedOutsideFields(event)) early.typed += event.key
      // Letters alone are somebody who began to write too early.
      if (event.key !== 'Enter' || !/\d/.test(early.typed) || isKeyboardInUse()) return
      // It would press the link that has led here.
      event.preventDefault()
      early.codes.push(early.typed)
      early.typed = ''
    }
    document.addEventListener('keydown', collectBarcode, true)
    return () => document.removeEventListener('keydown', collectBarcode, true)
  }, [early])
  return <PageSkeleton />
}
