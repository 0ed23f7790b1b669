import { type RefObject, useLayoutEffect } from 'react'

type Box = RefObject<HTMLElement | null>

/**
 * Sets `--section-bar-height`, so that the widgets know how much of the page's top the bar covers while they scroll.
 */
export function useBarHeightVariable(bar: Box, firstRow: Box) {
  useLayoutEffect(() => {
    const [barElement, rowElement] = [bar.current, firstRow.current]
    const page = barElement?.parentElement
    if (!barElement || !rowElement || !page) return
    // On a page of medium width, the bar has `display: contents` and so no height. Then only its first row is sticky.
    const observer = new ResizeObserver(() =>
      page.style.setProperty('--section-bar-height', `${barElement.offsetHeight || rowElement.offsetHeight}px`),
    )
    observer.observe(barElement)
    observer.observe(rowElement)
    return () => {
      observer.disconnect()
      page.style.removeProperty('--section-bar-height')
    }
  }, [bar, firstRow])
}
