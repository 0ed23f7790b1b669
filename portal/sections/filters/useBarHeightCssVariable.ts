import { type RefObject, useLayoutEffect } from 'react'

type Box = RefObject<HTMLElement | null>

/**
 * Sets the CSS variable `--section-bar-height` to the height of the bar that stays at the top while the widgets scroll.
 */
export function useBarHeightCssVariable(bar: Box, firstRow: Box) {
  useLayoutEffect(() => {
    const [barElement, rowElement] = [bar.current, firstRow.current]
    const page = barElement?.parentElement
    if (!barElement || !rowElement || !page) return
    // On a page of medium width, the bar has no height of its own (`display: contents`), and only its first row is
    // sticky.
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
