import { useLayoutEffect, useRef } from 'react'
import { createStore, useStore } from '#base/store.ts'

/** The room that a page's own padding already keeps for the docked assistant while it rests. */
const COLLAPSED_HEIGHT = 64
/** From the page's lower edge to the dock, and a little air above it. */
const MARGINS = 32

export const dockHeight = createStore(0)

/** How much the dock has unfolded: the `bottom` of whatever sticks to the page's foot. */
export const useDockOverlap = () => Math.max(0, useStore(dockHeight) - COLLAPSED_HEIGHT)

/**
 * The last child of a scrolling box that docks the assistant. The page's last lines can then scroll above whatever the
 * dock has unfolded, and what takes the focus stops there too.
 */
export function DockSpacer() {
  const height = useDockOverlap()
  const room = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const box = room.current
    const page = box?.parentElement
    if (!page) return

    // Room that is in sight stays until the user scrolls up: without it the page would slide down by itself.
    function fit(scroller: HTMLElement, foot: HTMLElement) {
      const outOfSight = scroller.scrollHeight - scroller.clientHeight - scroller.scrollTop
      foot.style.height = `${Math.max(height, foot.offsetHeight - outOfSight)}px`
    }
    const onScroll = () => box.offsetHeight > height && fit(page, box)
    fit(page, box)
    page.addEventListener('scroll', onScroll)
    if (height) page.style.scrollPaddingBottom = `${height + COLLAPSED_HEIGHT + MARGINS}px`
    return () => {
      page.removeEventListener('scroll', onScroll)
      page.style.removeProperty('scroll-padding-bottom')
    }
  }, [height])
  return <div ref={room} className="print:hidden" />
}
