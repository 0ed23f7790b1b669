import { useMemo, useState, useSyncExternalStore } from 'react'

/** Drawn beyond both edges, in pixels; also how far the list scrolls before it is drawn anew. */
const MARGIN = 160

function onResize(listener: () => void) {
  addEventListener('resize', listener)
  return () => removeEventListener('resize', listener)
}

/**
 * The places of the lines near the visible part of a list, and of the line `kept`. Call `follow` on every scroll.
 * The heights are known and the list is no taller than the window, so nothing is measured: a library that does would
 * add to the first download, and lay the page out once more before it is first painted.
 */
export function useVisibleLines(heights: number[], alwaysRendered: number) {
  const windowHeight = useSyncExternalStore(onResize, () => innerHeight)
  const [scrolled, setScrolled] = useState(0)
  const { all, total } = useMemo(() => {
    let total = 0
    const all = heights.map((height, index) => {
      total += height
      return { index, top: total - height, height }
    })
    return { all, total }
  }, [heights])

  const [from, to] = [scrolled - MARGIN, scrolled + windowHeight + 2 * MARGIN]
  return {
    visibleLines: all.filter(({ index, top, height }) => index === alwaysRendered || (top + height > from && top < to)),
    total,
    updateScrollTop: (scrollTop: number) => setScrolled(scrollTop - (scrollTop % MARGIN)),
  }
}
