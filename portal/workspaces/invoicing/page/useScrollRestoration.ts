import { useLayoutEffect, useRef } from 'react'

const USER_SCROLL_EVENTS = ['wheel', 'pointerdown', 'keydown']

/**
 * Returns a `ref` for the content of the page. The list of vouchers returns to its last scroll position, and so does
 * any tab when the user comes back from an invoice or the editor (`showsRecord`). All other views start at the top.
 */
export function useScrollRestoration(viewKey: string, showsRecord: boolean) {
  const content = useRef<HTMLDivElement>(null)
  const scrollPositions = useRef(new Map<string, number>())
  const cameFromRecord = useRef(false)

  useLayoutEffect(() => {
    const scrollContainer = content.current?.parentElement
    if (!content.current || !scrollContainer) return
    const restoresScroll = !showsRecord && (viewKey === 'invoices' || cameFromRecord.current)
    const top = (restoresScroll && scrollPositions.current.get(viewKey)) || 0
    cameFromRecord.current = showsRecord
    scrollContainer.scrollTo({ top })
    // Scroll to the focused field, which the docked assistant could cover in a low window.
    if (!top) content.current.querySelector(':focus')?.scrollIntoView({ block: 'nearest' })

    // The content may still be loading, so scroll again whenever its height changes, until the user scrolls.
    const heightObserver = new ResizeObserver(() => scrollContainer.scrollTo({ top }))
    if (top) heightObserver.observe(content.current)
    const stopRestoring = () => heightObserver.disconnect()
    const cleanup = new AbortController()
    const listenerOptions = { passive: true, signal: cleanup.signal }
    for (const kind of USER_SCROLL_EVENTS) scrollContainer.addEventListener(kind, stopRestoring, listenerOptions)
    scrollContainer.addEventListener(
      'scroll',
      () => scrollPositions.current.set(viewKey, scrollContainer.scrollTop),
      listenerOptions,
    )
    return () => {
      stopRestoring()
      cleanup.abort()
    }
  }, [viewKey, showsRecord])

  return content
}
