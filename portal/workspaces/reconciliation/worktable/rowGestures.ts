import type { KeyboardEvent, MouseEvent } from 'react'
import { clamp } from '#base/values.ts'
import type { ReconciliationMovement } from '#core/api/bankAccountingRecords.ts'
import { addMovements, type Movements, toggleMovement, worktableRowKey } from '../movements.ts'

export type SelectableTable = {
  rows: Movements
  selected: Movements
  onChange: (selected: Movements) => void
  /** While true, only Escape changes the selection. */
  blocked: boolean
  onOpenGroup?: (id: string) => void
}

const isInsideControl = ({ target }: MouseEvent) =>
  target instanceof Element && target.closest('input, button, a, select, textarea, label') !== null

/**
 * Creates handlers that select rows as in a spreadsheet. They read the current state from `getTable()`, so that they
 * never change and do not re-render the rows.
 */
export function createRowSelectionHandlers(getTable: () => SelectableTable) {
  /** The key of the row where a range starts. */
  let anchor: string | undefined

  const indexOfRow = (key?: string) => getTable().rows.findIndex((row) => worktableRowKey(row) === key)
  const hasAnchor = () => indexOfRow(anchor) >= 0

  function select(row: ReconciliationMovement, keepOthers: boolean) {
    const { blocked, selected, onChange } = getTable()
    if (blocked) return
    anchor = worktableRowKey(row)
    onChange(keepOthers ? toggleMovement(selected, row) : [row])
  }

  function selectRangeTo(index: number, keepOthers: boolean) {
    const { blocked, rows, selected, onChange } = getTable()
    const start = indexOfRow(anchor)
    const range = rows.slice(Math.min(start, index), Math.max(start, index) + 1)
    if (!blocked) onChange(keepOthers ? addMovements(selected, range) : range)
  }

  function openGroup({ grupo }: ReconciliationMovement) {
    const { onOpenGroup } = getTable()
    if (grupo) onOpenGroup?.(grupo)
    return Boolean(grupo && onOpenGroup)
  }

  function moveFocus(event: KeyboardEvent<HTMLElement>, row: ReconciliationMovement, targetIndex: number) {
    const index = clamp(targetIndex, 0, getTable().rows.length - 1)
    const next = event.currentTarget.parentElement?.children[index]
    if (next instanceof HTMLElement) next.focus()
    if (!event.shiftKey) return
    if (!hasAnchor()) anchor = worktableRowKey(row)
    selectRangeTo(index, event.ctrlKey || event.metaKey)
  }

  function clearSelection() {
    anchor = undefined
    getTable().onChange([])
  }

  return {
    toggle: (row: ReconciliationMovement) => select(row, true),
    openGroup,
    click(event: MouseEvent, row: ReconciliationMovement) {
      if (isInsideControl(event)) return
      // A click a few pixels beside the checkbox must not clear the rest of the selection.
      const besideBox = event.target instanceof Element && event.target.closest('.worktable-tick') !== null
      const keepOthers = event.ctrlKey || event.metaKey || besideBox
      if (event.shiftKey && hasAnchor()) selectRangeTo(indexOfRow(worktableRowKey(row)), keepOthers)
      else select(row, keepOthers)
    },
    doubleClick(event: MouseEvent, row: ReconciliationMovement) {
      if (!isInsideControl(event)) openGroup(row)
    },
    keyDown(event: KeyboardEvent<HTMLElement>, row: ReconciliationMovement) {
      if (event.target !== event.currentTarget) return
      const index = indexOfRow(worktableRowKey(row))
      const act = {
        Escape: clearSelection,
        Enter: () => openGroup(row) || select(row, true),
        ' ': () => (event.shiftKey && hasAnchor() ? selectRangeTo(index, true) : select(row, true)),
        ArrowDown: () => moveFocus(event, row, index + 1),
        ArrowUp: () => moveFocus(event, row, index - 1),
        Home: () => moveFocus(event, row, 0),
        End: () => moveFocus(event, row, Number.POSITIVE_INFINITY),
      }[event.key]
      if (!act) return
      event.preventDefault()
      // Ignore repeated events of a held key, which would select and deselect the row again and again.
      if (!event.repeat || !['Enter', ' '].includes(event.key)) act()
    },
  }
}

export type RowGestures = ReturnType<typeof createRowSelectionHandlers>
