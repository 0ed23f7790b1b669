import type { KeyboardEvent, MouseEvent } from 'react'
import { isEndOfTextSelection } from '#base/mouseButton.ts'

const STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 }

/**
 * The props of a table row that opens something by click, Enter or Space. The arrow keys move the focus from row to
 * row.
 */
export const clickableRowProps = (onOpen: () => void) => ({
  tabIndex: 0,
  onClick(event: MouseEvent) {
    const target = event.target as Element
    // React also reports clicks in a menu that a cell has opened. Ignore them: the menu is rendered outside the row.
    if (event.currentTarget.contains(target) && !target.closest('[data-controls]') && !isEndOfTextSelection(event))
      onOpen()
  },
  onKeyDown(event: KeyboardEvent) {
    const row = event.currentTarget
    const step = STEPS[event.key]
    if (event.target !== row || (!step && !['Enter', ' '].includes(event.key))) return
    event.preventDefault()
    // Ignore the repeats of a held key. They would open and close the row again and again.
    if (!step) return event.repeat || onOpen()
    const rows = [...(row.closest('table')?.querySelectorAll<HTMLElement>('tr[tabindex]') ?? [])]
    rows[rows.indexOf(row as HTMLElement) + step]?.focus()
  },
})
