import { useLayoutEffect, useRef, useState } from 'react'
import { isScrolledNearEnd } from '#base/isScrolledNearEnd.ts'
import { preferredScrollBehavior } from '#base/useMediaQuery.ts'

/**
 * Keeps a box scrolled to the end of its list until the user scrolls up. After that, the visible rows stay in place
 * when rows are added above them. The box must have one child and the class `keeps-own-position`, which turns off the
 * browser's own scroll anchoring: this anchoring does not work while the box is scrolled to its very top.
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
      setIsAwayFromEnd(!isScrolledNearEnd(box))
    })
    const onScroll = () => {
      // A smooth scroll towards the end takes some time. Keep following, although the end is still far away.
      following.current = isScrolledNearEnd(box) || (following.current && box.scrollTop >= lastTop)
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
    ref.current?.scrollTo({ top: ref.current.scrollHeight, behavior: preferredScrollBehavior() })
  }

  return { ref, isAwayFromEnd, setFollowing }
}
