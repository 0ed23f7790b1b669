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
 * Keeps the panel at the bottom of the workspace from hiding the last rows: the table gets extra space at its end, as
 * high as the panel. The row with keyboard focus scrolls into view, and on touch screens also the first selected row,
 * since the panel fills half a phone. With a mouse nothing scrolls, because the second click of a double click would
 * hit another row. If a value in `dependencies` changes, the table element may be another one, and gets the space too.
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
      if (matchMedia('(pointer: coarse)').matches)
        scrollRowAbovePanel(box.querySelector('tr:has(td :checked)'), panel, box)
    })
    observer.observe(panel)
    return () => observer.disconnect()
  }, [panelRef, ...dependencies])
}
