import { useMemo, useState, useSyncExternalStore } from 'react'

/** In pixels: how far beyond the visible part lines are rendered, and how far the list scrolls before it re-renders. */
const MARGIN = 160

function subscribeToResize(listener: () => void) {
  addEventListener('resize', listener)
  return () => removeEventListener('resize', listener)
}

/**
 * Returns the lines near the visible part of a list, and the line `alwaysRendered`, each with its position. Call
 * `updateScrollTop` on every scroll event. Nothing is measured, because the heights are known and the visible part is
 * at most as tall as the window. A library would measure, which costs another layout before the first paint, and would
 * enlarge the first download.
 */
export function useVisibleLines(heights: number[], alwaysRendered: number) {
  const windowHeight = useSyncExternalStore(subscribeToResize, () => innerHeight)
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
