import { useLayoutEffect, useRef } from 'react'
import { createStore, useStore } from '#base/store.ts'

/** The room that a page's own padding already keeps for the docked assistant's bare composer. */
const COMPOSER_HEIGHT = 96
/** From the page's lower edge to the dock, and a little air above it. */
const MARGINS = 32

export const dockHeight = createStore(0)

/** How much the dock has unfolded: the `bottom` of whatever sticks to the page's foot. */
export const useUnfoldedDock = () => Math.max(0, useStore(dockHeight) - COMPOSER_HEIGHT)

/**
 * The last child of a scrolling box that docks the assistant. The page's last lines can then scroll above whatever the
 * dock has unfolded, and what takes the focus stops there too.
 */
export function DockRoom() {
  const height = useUnfoldedDock()
  const room = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const page = room.current?.parentElement
    if (!page || !height) return
    page.style.scrollPaddingBottom = `${height + COMPOSER_HEIGHT + MARGINS}px`
    return () => void page.style.removeProperty('scroll-padding-bottom')
  }, [height])
  return <div ref={room} style={{ height }} className="print:hidden" />
}
