import { type RefObject, useLayoutEffect } from 'react'

/** Scrolls the page, and then the table, until the row and the next one are visible above the panel. */
function scrollRowAbovePanel(row: Element | null, panel: Element, table: Element) {
  if (!row) return
  const hidden = () => {
    const { bottom, height } = row.getBoundingClientRect()
    return Math.max(0, bottom + height - panel.getBoundingClientRect().top)
  }
  for (let scroller = panel.parentElement; scroller && hidden(); scroller = scroller.parentElement)
    scroller.scrollTop += hidden()
  table.scrollTop += hidden()
}

/**
 * Adds empty space below the last row, as high as the panel that covers the end of the table. Then scrolls the focused
 * row above the panel. `dependencies`: values whose change may replace the table element.
 */
export function useSpaceForPanel(panelRef: RefObject<HTMLElement | null>, ...dependencies: unknown[]) {
  useLayoutEffect(() => {
    const panel = panelRef.current
    if (!panel) return
    const observer = new ResizeObserver(() => {
      const panelHeight = `${panel.offsetHeight}px`
      const end = panel.parentElement?.querySelector<HTMLElement>('.worktable-end')
      const box = end?.parentElement
      if (!box || end.style.height === panelHeight) return
      end.style.height = panelHeight
      box.style.scrollPaddingBottom = panelHeight
      box.querySelector('tr:focus-visible')?.scrollIntoView({ block: 'nearest' })
      // Scroll to the selected row only on touch screens, where the panel covers half the phone. With a mouse, the
      // second click of a double click would hit another row.
      if (matchMedia('(pointer: coarse)').matches)
        scrollRowAbovePanel(box.querySelector('tr:has(td :checked)'), panel, box)
    })
    observer.observe(panel)
    return () => observer.disconnect()
  }, [panelRef, ...dependencies])
}
