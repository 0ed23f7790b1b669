import { useLayoutEffect, useRef, useState } from 'react'
import { isNearEnd } from '#base/isNearEnd.ts'
import { scrollBehavior } from '#base/useMediaQuery.ts'

/**
 * Keeps a box scrolled to the end of its list until the user scrolls up. From then on, rows added above do not move the
 * visible ones. The box must have one child. Turn off the browser's own scroll anchoring for it, since that does not
 * work at the very top.
 */
export function useAutoScrollToEnd() {
  const ref = useRef<HTMLElement>(null)
  const following = useRef(true)
  const anchor = useRef<{ row: HTMLElement; top: number }>(undefined)
  const [isAwayFromEnd, setIsAwayFromEnd] = useState(false)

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
      setIsAwayFromEnd(!isNearEnd(box))
    })
    const onScroll = () => {
      // During a smooth scroll to the end, the position is still far from there.
      following.current = isNearEnd(box) || (following.current && box.scrollTop >= lastTop)
      lastTop = box.scrollTop
      setIsAwayFromEnd(!following.current)
    }
    for (const watched of [box, ...box.children]) observer.observe(watched)
    box.addEventListener('scroll', onScroll, { passive: true })
    return () => {
      observer.disconnect()
      box.removeEventListener('scroll', onScroll)
    }
  }, [])

  /**
   * Sets whether the box stays scrolled to its end. Moves the focus to the box, since the clicked button may disappear.
   */
  function setFollowing(on: boolean) {
    following.current = on
    ref.current?.focus({ preventScroll: true })
    if (!on) return
    setIsAwayFromEnd(false)
    ref.current?.scrollTo({ top: ref.current.scrollHeight, behavior: scrollBehavior() })
  }

  return { ref, isAwayFromEnd, setFollowing }
}
