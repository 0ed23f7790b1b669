import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useRef, useState } from 'react'

const MAX_WIDTH = 1100
const MAX_RATIO = 2

type Drawing = { pdf: PDFDocumentProxy; page: number; width: number; canvas: HTMLCanvasElement; signal: AbortSignal }

async function draw({ pdf, page, width, canvas, signal }: Drawing) {
  const sheet = await pdf.getPage(page)
  signal.throwIfAborted()
  const ratio = Math.min(devicePixelRatio || 1, MAX_RATIO)
  const viewport = sheet.getViewport({ scale: (width / sheet.getViewport({ scale: 1 }).width) * ratio })
  canvas.width = Math.ceil(viewport.width)
  canvas.height = Math.ceil(viewport.height)
  canvas.style.width = `${viewport.width / ratio}px`
  const task = sheet.render({ canvas, viewport })
  signal.addEventListener('abort', () => task.cancel())
  await task.promise
}

/** Renders one page into `canvas`, as wide as `area` allows. */
export function usePdfPage(pdf: PDFDocumentProxy | undefined, page: number) {
  const area = useRef<HTMLDivElement>(null)
  const canvas = useRef<HTMLCanvasElement>(null)
  const [width, setWidth] = useState(0)
  const [status, setStatus] = useState<'drawing' | 'drawn' | 'failed'>('drawing')

  useEffect(() => {
    const observer = new ResizeObserver(([report]) =>
      setWidth(Math.min(Math.floor(report?.contentRect.width ?? 0), MAX_WIDTH)),
    )
    if (area.current) observer.observe(area.current)
    return () => observer.disconnect()
  }, [])

  useEffect(() => {
    if (!pdf || !width || !canvas.current) return
    const replaced = new AbortController()
    const { signal } = replaced
    setStatus('drawing')
    draw({ pdf, page, width, canvas: canvas.current, signal }).then(
      () => signal.aborted || setStatus('drawn'),
      () => signal.aborted || setStatus('failed'),
    )
    return () => replaced.abort()
  }, [pdf, page, width])

  return { area, canvas, status }
}
