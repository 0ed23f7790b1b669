import { useLayoutEffect, useRef } from 'react'

const USER_SCROLL_EVENTS = ['wheel', 'pointerdown', 'keydown']

/**
 * For the content of the page's scrolling box. Every view begins at its top, but the list is found where it was left, and
 * so is the tab (`!isRecord`) from which an invoice was opened.
 */
export function useListScroll(view: string, isRecord: boolean) {
  const content = useRef<HTMLDivElement>(null)
  const scrollPositions = useRef(new Map<string, number>())
  const cameFromRecord = useRef(false)

  useLayoutEffect(() => {
    const box = content.current?.parentElement
    if (!content.current || !box) return
    const restoresScroll = !isRecord && (view === 'invoices' || cameFromRecord.current)
    const top = (restoresScroll && scrollPositions.current.get(view)) || 0
    cameFromRecord.current = isRecord
    box.scrollTo({ top })
    // The field that has taken the focus: in a low window it would lie under the assistant.
    if (!top) content.current.querySelector(':focus')?.scrollIntoView({ block: 'nearest' })

    // What stood there is still being read or measured, and the page grows to its height.
    const growing = new ResizeObserver(() => box.scrollTo({ top }))
    if (top) growing.observe(content.current)
    const stop = () => growing.disconnect()
    const cleanup = new AbortController()
    const listenerOptions = { passive: true, signal: cleanup.signal }
    for (const kind of USER_SCROLL_EVENTS) box.addEventListener(kind, stop, listenerOptions)
    box.addEventListener('scroll', () => scrollPositions.current.set(view, box.scrollTop), listenerOptions)
    return () => {
      stop()
      cleanup.abort()
    }
  }, [view, isRecord])

  return content
}
