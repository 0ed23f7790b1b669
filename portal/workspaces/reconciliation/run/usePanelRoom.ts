import { type RefObject, useLayoutEffect } from 'react'

/**
 * What sticks to the sheet's `foot` lies over the table's lowest rows. They can scroll clear of it, and the row on which
 * the keyboard stands does so by itself; under the mouse nothing moves, or a double click would meet two rows. With
 * another value in `shown` another table may stand there.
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
    })
    observer.observe(panel)
    return () => observer.disconnect()
  }, [foot, ...shown])
}
