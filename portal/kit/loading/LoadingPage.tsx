import { createContext, use, useEffect } from 'react'
import { focusedElementHandlesKeyPresses, isTypedOutsideFields } from '#base/typing.ts'
import { PageSkeleton } from './PageSkeleton.tsx'

/**
 * The barcodes that were scanned while the page was loading, and the first characters of a barcode that is still being
 * scanned. Read and remove them in an effect, because more may arrive while the page renders.
 */
export const BarcodesBeforeLoad = createContext({ codes: [] as string[], partialCode: '' })

/**
 * The placeholder of a page that is loading. Cashiers may scan barcodes before the page appears, so this component
 * collects them.
 */
export function LoadingPage() {
  const early = use(BarcodesBeforeLoad)
  useEffect(() => {
    function collectBarcode(event: KeyboardEvent) {
      if (isTypedOutsideFields(event)) early.partialCode += event.key
      // Text without a digit is not a barcode. The user has probably started to type before the page has appeared.
      if (event.key !== 'Enter' || !/\d/.test(early.partialCode) || focusedElementHandlesKeyPresses()) return
      // The link to this page still has the focus. Without this, the Enter key of the scanner would follow the link
      // again.
      event.preventDefault()
      early.codes.push(early.partialCode)
      early.partialCode = ''
    }
    document.addEventListener('keydown', collectBarcode, true)
    return () => document.removeEventListener('keydown', collectBarcode, true)
  }, [early])
  return <PageSkeleton />
}
