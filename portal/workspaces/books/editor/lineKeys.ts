// The lines are walked like a sheet's cells: code, Enter, amount, Tab, and the next line's code.
import type { KeyboardEvent } from 'react'

export const [ACCOUNT, DEBIT, CREDIT, DETAIL] = [0, 1, 2, 3]

type Step = [lines: number, column: number]

function stepOf({ key, shiftKey }: KeyboardEvent, column: number, box: HTMLInputElement): Step | undefined {
  if (shiftKey) return undefined
  // The account's list has the arrows, and choosing from it moves on by itself.
  if (column === ACCOUNT) return key === 'Enter' && box.ariaExpanded === 'false' ? [0, DEBIT] : undefined
  const { value, selectionStart, selectionEnd } = box
  if (key === 'Enter' || key === 'Tab') {
    if (column !== DETAIL && value.trim()) return [1, ACCOUNT]
    if (key === 'Enter') return column === DETAIL ? [1, ACCOUNT] : [0, column + 1]
  }
  if (key === 'ArrowUp' || key === 'ArrowDown') return [key === 'ArrowUp' ? -1 : 1, column]
  if (key === 'ArrowLeft' && selectionEnd === 0) return [0, column - 1]
  if (key === 'ArrowRight' && selectionStart === value.length) return [0, column + 1]
  return undefined
}

export function focusCell(line: Element | null | undefined, column: number) {
  const box = line?.children[column]?.querySelector('input')
  box?.focus()
  box?.select()
}

/** For the table's body. `addLine` must have drawn its line when it returns. */
export function walkLines(event: KeyboardEvent<HTMLTableSectionElement>, addLine: () => void) {
  const { target: box, currentTarget: body } = event
  if (event.defaultPrevented || event.ctrlKey || event.altKey || !(box instanceof HTMLInputElement)) return
  const [cell, line] = [box.closest('td'), box.closest('tr')]
  const step = cell && stepOf(event, cell.cellIndex, box)
  if (!step || !line) return
  event.preventDefault()
  const [lines, column] = step
  const place = line.sectionRowIndex + lines
  if (column === ACCOUNT && place === body.rows.length) addLine()
  focusCell(body.rows[place], column)
}
