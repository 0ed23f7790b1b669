import { type UIEvent, useLayoutEffect, useRef } from 'react'

const TAKEN_OVER = ['wheel', 'pointerdown', 'keydown']

/**
 * For the page's scrolling box. Every view begins at its top, but the list is found where it was left, and so is the
 * tab (`!isRecord`) from which an invoice was opened.
 */
export function useListScroll(view: string, isRecord: boolean) {
  const ref = useRef<HTMLDivElement>(null)
  const left = useRef(new Map<string, number>())
  const cameFromRecord = useRef(false)

  useLayoutEffect(() => {
    const box = ref.current
    const isFound = !isRecord && (view === 'invoices' || cameFromRecord.current)
    const top = (isFound && left.current.get(view)) || 0
    cameFromRecord.current = isRecord
    box?.scrollTo({ top })
    if (!box?.firstElementChild || !top) return
    // What stood there is still being read or measured, and the page grows to its height.
    const growing = new ResizeObserver(() => box.scrollTo({ top }))
    growing.observe(box.firstElementChild)
    const stop = () => growing.disconnect()
    for (const kind of TAKEN_OVER) box.addEventListener(kind, stop, { once: true, passive: true })
    return () => {
      stop()
      for (const kind of TAKEN_OVER) box.removeEventListener(kind, stop)
    }
  }, [view, isRecord])

  const onScroll = ({ currentTarget }: UIEvent) => left.current.set(view, currentTarget.scrollTop)
  return { ref, onScroll }
}
