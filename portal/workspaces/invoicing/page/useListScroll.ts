import { type UIEvent, useLayoutEffect, useRef } from 'react'

/** For the page's scrolling box: every view begins at its top, but the list is found where it was left. */
export function useListScroll(view: string) {
  const ref = useRef<HTMLDivElement>(null)
  const listTop = useRef(0)

  useLayoutEffect(() => {
    const top = view === 'invoices' ? listTop.current : 0
    ref.current?.scrollTo({ top })
    if (!top) return
    // The list has its full height only once it has measured its width.
    const frame = requestAnimationFrame(() => ref.current?.scrollTo({ top }))
    return () => cancelAnimationFrame(frame)
  }, [view])

  function onScroll({ currentTarget }: UIEvent) {
    if (view === 'invoices') listTop.current = currentTarget.scrollTop
  }
  return { ref, onScroll }
}
