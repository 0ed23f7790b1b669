import { useLayoutEffect, useRef } from 'react'

const USER_SCROLL_EVENTS = ['wheel', 'pointerdown', 'keydown']

/**
 * Returns a `ref` for the content of the page. Every view starts at the top, but the list returns to its last scroll
 * position. After an invoice or the editor (`isRecord`), so does the tab from which it was opened.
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
    // Scroll to the focused field, which the docked assistant could cover in a low window.
    if (!top) content.current.querySelector(':focus')?.scrollIntoView({ block: 'nearest' })

    // The content may still be loading, so scroll again whenever its height changes, until the user scrolls.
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
