import { type RefObject, useLayoutEffect } from 'react'

/** Scrolls the page, and after it the table, until the row and its next neighbour stand above the panel that covers them. */
function scrollAbovePanel(row: Element | null, panel: Element, table: Element) {
  if (!row) return
  const hidden = () => {
    const { bottom, height } = row.getBoundingClientRect()
    return Math.max(0, bottom + height - panel.getBoundingClientRect().top)
  }
  for (let box = panel.parentElement; box && hidden(); box = box.parentElement) box.scrollTop += hidden()
  table.scrollTop += hidden()
}

/**
 * What sticks to the sheet's `foot` lies over the table's lowest rows. They can scroll clear of it, and the row on which
 * the keyboard stands does so by itself. So does the first row that a finger chooses, since the panel fills half a
 * telephone; under the mouse nothing moves, or a double click would meet two rows. With another value in `shown` another
 * table may stand there.
 */
export function usePanelRoom(foot: RefObject<HTMLElement | null>, ...shown: unknown[]) {
  useLayoutEffect(() => {
    const panel = foot.current
    if (!panel) return
    const observer = new ResizeObserver(() => {
      const room = `${panel.offsetHeight}px`
      const box = panel.parentElement?.querySelector<HTMLElement>('.worktable-box')
      if (!box || box.style.paddingBottom === room) return
      Object.assign(box.style, { paddingBottom: room, scrollPaddingBottom: room })
      box.querySelector('tr:focus-visible')?.scrollIntoView({ block: 'nearest' })
      if (matchMedia('(pointer: coarse)').matches)
        scrollAbovePanel(box.querySelector('tr:has(td :checked)'), panel, box)
    })
    observer.observe(panel)
    return () => observer.disconnect()
  }, [foot, ...shown])
}
