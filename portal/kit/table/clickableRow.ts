import type { KeyboardEvent, MouseEvent } from 'react'
import { endsTextSelection } from '#base/press.ts'

const STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 }

/** For a table's row that opens something by click, Enter or Space. The arrows lead from row to row. */
export const clickableRow = (onPress: () => void) => ({
  tabIndex: 0,
  onClick(event: MouseEvent) {
    const target = event.target as Element
    // React also passes up the clicks of a menu that a cell has opened at the top of the page.
    if (event.currentTarget.contains(target) && !target.closest('[data-controls]') && !endsTextSelection(event))
      onPress()
  },
  onKeyDown(event: KeyboardEvent) {
    const row = event.currentTarget
    const step = STEPS[event.key]
    if (event.target !== row || (!step && !['Enter', ' '].includes(event.key))) return
    event.preventDefault()
    // A key that is held down would open and close it by turns.
    if (!step) return event.repeat || onPress()
    const rows = [...(row.closest('table')?.querySelectorAll<HTMLElement>('tr[tabindex]') ?? [])]
    rows[rows.indexOf(row as HTMLElement) + step]?.focus()
  },
})
