import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useRef, useState } from 'react'

const MAX_WIDTH = 1100
const MAX_RATIO = 2

type RenderOptions = {
  pdf: PDFDocumentProxy
  page: number
  width: number
  canvas: HTMLCanvasElement
  signal: AbortSignal
}

async function renderPage({ pdf, page, width, canvas, signal }: RenderOptions) {
  const pdfPage = await pdf.getPage(page)
  signal.throwIfAborted()
  const ratio = Math.min(devicePixelRatio || 1, MAX_RATIO)
  const viewport = pdfPage.getViewport({ scale: (width / pdfPage.getViewport({ scale: 1 }).width) * ratio })
  canvas.width = Math.ceil(viewport.width)
  canvas.height = Math.ceil(viewport.height)
  canvas.style.width = `${viewport.width / ratio}px`
  const task = pdfPage.render({ canvas, viewport })
  signal.addEventListener('abort', () => task.cancel())
  await task.promise
}

/** Renders `count` pages, each into its own canvas in `area`, as wide as `area` allows. */
export function usePdfPages(pdf: PDFDocumentProxy | undefined, firstPage: number, count: number) {
  const area = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(0)
  const [status, setStatus] = useState<'rendering' | 'rendered' | 'failed'>('rendering')

  useEffect(() => {
    const observer = new ResizeObserver(([entry]) =>
      setWidth(Math.min(Math.floor(entry?.contentRect.width ?? 0), MAX_WIDTH)),
    )
    if (area.current) observer.observe(area.current)
    return () => observer.disconnect()
  }, [])

  useEffect(() => {
    const canvases = [...(area.current?.querySelectorAll('canvas') ?? [])]
    if (!pdf || !width || canvases.length !== count) return
    const replaced = new AbortController()
    const { signal } = replaced
    setStatus('rendering')
    Promise.all(
      canvases.map((canvas, index) => renderPage({ pdf, page: firstPage + index, width, canvas, signal })),
    ).then(
      () => signal.aborted || setStatus('rendered'),
      () => signal.aborted || setStatus('failed'),
    )
    return () => replaced.abort()
  }, [pdf, firstPage, count, width])

  return { area, status }
}
