import { type RefObject, useLayoutEffect } from 'react'

type Box = RefObject<HTMLElement | null>

/**
 * Sets `--section-bar-height`, so that the widgets know how much of the page's top the bar covers while they scroll.
 */
export function useBarHeightVariable(bar: Box, firstRow: Box) {
  useLayoutEffect(() => {
    const [whole, row] = [bar.current, firstRow.current]
    const page = whole?.parentElement
    if (!whole || !row || !page) return
    // Where only the first row is sticky, the bar itself has no height.
    const observer = new ResizeObserver(() =>
      page.style.setProperty('--section-bar-height', `${whole.offsetHeight || row.offsetHeight}px`),
    )
    observer.observe(whole)
    observer.observe(row)
    return () => {
      observer.disconnect()
      page.style.removeProperty('--section-bar-height')
    }
  }, [bar, firstRow])
}
