import { createContext, use, useEffect } from 'react'
import { isKeyboardInUse, isTypedOutsideFields } from '#base/typing.ts'
import { PageSkeleton } from './PageSkeleton.tsx'

/**
 * The barcodes that were scanned while the page was loading, and the beginning of one that is still being scanned. Take
 * them in an effect, because more may arrive while the page renders.
 */
export const BarcodesBeforeLoad = createContext({ codes: [] as string[], partialCode: '' })

/**
 * The placeholder of a page that is loading. Cashiers do not wait for the page before they scan, so it keeps the
 * barcodes.
 */
export function LoadingPage() {
  const early = use(BarcodesBeforeLoad)
  useEffect(() => {
    function collectBarcode(event: KeyboardEvent) {
      if (isTypedOutsideFields(event)) early.partialCode += event.key
      // Letters without a digit are not a barcode: the user has started to type too early.
      if (event.key !== 'Enter' || !/\d/.test(early.partialCode) || isKeyboardInUse()) return
      // Otherwise Enter would press the link that has led to this page.
      event.preventDefault()
      early.codes.push(early.partialCode)
      early.partialCode = ''
    }
    document.addEventListener('keydown', collectBarcode, true)
    return () => document.removeEventListener('keydown', collectBarcode, true)
  }, [early])
  return <PageSkeleton />
}
