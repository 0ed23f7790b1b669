import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useState } from 'react'
import { ApiError } from '#core/api/errors.ts'
import { withTimeout } from '#core/api/timing.ts'
import { retryableImport } from '#core/retryableImport.ts'

const loadRenderer = retryableImport(() => import('./pdfRenderer.ts'))

async function fetchPdf(src: string, signal: AbortSignal): Promise<ArrayBuffer> {
  const response = await fetch(src, { credentials: 'same-origin', signal })
  if (!response.ok || !response.headers.get('content-type')?.includes('application/pdf')) {
    throw new ApiError(response.status, 'The answer is no PDF')
  }
  return response.arrayBuffer()
}

/** Loads a PDF. `src` must not change while the component is mounted, so also use `src` as the component's `key`. */
export function usePdfDocument(src: string) {
  const [state, setState] = useState<{ pdf?: PDFDocumentProxy; error?: unknown }>({})

  useEffect(() => {
    const unmounted = new AbortController()
    const { signal } = unmounted
    Promise.all([withTimeout((limited) => fetchPdf(src, limited), signal), loadRenderer()])
      .then(([bytes, { openPdf }]) => openPdf(bytes, signal))
      .then(
        (pdf) => signal.aborted || setState({ pdf }),
        (error) => signal.aborted || setState({ error }),
      )
    return () => unmounted.abort()
  }, [src])

  return state
}
