import { useMemo, useState, useSyncExternalStore } from 'react'

/**
 * In pixels. Lines are rendered up to this distance from the visible part, and the list re-renders each time it has
 * scrolled this far.
 */
const MARGIN = 160

function subscribeToResize(listener: () => void) {
  addEventListener('resize', listener)
  return () => removeEventListener('resize', listener)
}

/**
 * Returns the lines to render: those near the visible part of the list, and the one with the index
 * `alwaysRenderedIndex`. Call `updateScrollTop` on every scroll event. All heights are known, so this is faster than a
 * library that measures them.
 */
export function useVisibleLines(heights: number[], alwaysRenderedIndex: number) {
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
    visibleLines: all.filter(
      ({ index, top, height }) => index === alwaysRenderedIndex || (top + height > from && top < to),
    ),
    total,
    updateScrollTop: (scrollTop: number) => setScrolled(scrollTop - (scrollTop % MARGIN)),
  }
}
