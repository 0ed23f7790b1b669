import { useLayoutEffect, useRef } from 'react'

const TAKEN_OVER = ['wheel', 'pointerdown', 'keydown']

/**
 * For the content of the page's scrolling box. Every view begins at its top, but the list is found where it was left, and
 * so is the tab (`!isRecord`) from which an invoice was opened.
 */
export function useListScroll(view: string, isRecord: boolean) {
  const content = useRef<HTMLDivElement>(null)
  const left = useRef(new Map<string, number>())
  const cameFromRecord = useRef(false)

  useLayoutEffect(() => {
    const box = content.current?.parentElement
    if (!content.current || !box) return
    const isFound = !isRecord && (view === 'invoices' || cameFromRecord.current)
    const top = (isFound && left.current.get(view)) || 0
    cameFromRecord.current = isRecord
    box.scrollTo({ top })
    // The field that has taken the focus: in a low window it would lie under the assistant.
    if (!top) content.current.querySelector(':focus')?.scrollIntoView({ block: 'nearest' })

    // What stood there is still being read or measured, and the page grows to its height.
    const growing = new ResizeObserver(() => box.scrollTo({ top }))
    if (top) growing.observe(content.current)
    const stop = () => growing.disconnect()
    const leaving = new AbortController()
    const heard = { passive: true, signal: leaving.signal }
    for (const kind of TAKEN_OVER) box.addEventListener(kind, stop, heard)
    box.addEventListener('scroll', () => left.current.set(view, box.scrollTop), heard)
    return () => {
      stop()
      leaving.abort()
    }
  }, [view, isRecord])

  return content
}
