import { useLayoutEffect, useRef, useState } from 'react'
import { isNearEnd } from '#base/isNearEnd.ts'
import { scrollBehavior } from '#base/useMediaQuery.ts'

/**
 * Keeps a box at the end of its list until the reader scrolls up; from then on, what is put above moves nothing.
 * The box has one child, and the browser's own scroll anchoring turned off: that one gives up at the very top.
 */
export function useFollowEnd() {
  const ref = useRef<HTMLElement>(null)
  const following = useRef(true)
  const anchor = useRef<{ row: HTMLElement; top: number }>(undefined)
  const [away, setAway] = useState(false)

  useLayoutEffect(() => {
    const box = ref.current
    if (!box) return
    const { row, top = 0 } = anchor.current ?? {}
    if (!following.current && row?.isConnected && row.offsetTop !== top) box.scrollTop += row.offsetTop - top
    const first = box.querySelector('li')
    anchor.current = first ? { row: first, top: first.offsetTop } : undefined
  })

  useLayoutEffect(() => {
    const box = ref.current
    if (!box) return
    let lastTop = box.scrollTop
    const observer = new ResizeObserver(() => {
      if (following.current) box.scrollTop = box.scrollHeight
      lastTop = box.scrollTop
      setAway(!isNearEnd(box))
    })
    const scrolled = () => {
      // On its way down, a smooth scroll is still far from the end.
      following.current = isNearEnd(box) || (following.current && box.scrollTop >= lastTop)
      lastTop = box.scrollTop
      setAway(!following.current)
    }
    for (const watched of [box, ...box.children]) observer.observe(watched)
    box.addEventListener('scroll', scrolled, { passive: true })
    return () => {
      observer.disconnect()
      box.removeEventListener('scroll', scrolled)
    }
  }, [])

  /** Both buttons may go once they are pressed, so the box takes the focus. */
  function follow(on: boolean) {
    following.current = on
    ref.current?.focus({ preventScroll: true })
    if (!on) return
    setAway(false)
    ref.current?.scrollTo({ top: ref.current.scrollHeight, behavior: scrollBehavior() })
  }

  return { ref, away, follow }
}
