// Lets the user move through the lines with the keyboard as in a spreadsheet: code, Enter, amount, Tab, and then the
// code of the next line.
import type { KeyboardEvent } from 'react'

export const [ACCOUNT, DEBIT, CREDIT, DETAIL] = [0, 1, 2, 3]

type Move = [lines: number, column: number]

function moveForKey({ key, shiftKey }: KeyboardEvent, column: number, input: HTMLInputElement): Move | undefined {
  if (shiftKey) return undefined
  // In the account field, the arrow keys belong to its list, and choosing an account already moves focus.
  if (column === ACCOUNT) return key === 'Enter' && input.ariaExpanded === 'false' ? [0, DEBIT] : undefined
  const { value, selectionStart, selectionEnd } = input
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
  const input = line?.children[column]?.querySelector('input')
  input?.focus()
  input?.select()
}

/** Handles key presses in the table body. `addLine` must have rendered the new line when it returns. */
export function handleTableKeys(event: KeyboardEvent<HTMLTableSectionElement>, addLine: () => void) {
  const { target: input, currentTarget: body } = event
  if (event.defaultPrevented || event.ctrlKey || event.altKey || !(input instanceof HTMLInputElement)) return
  const [cell, line] = [input.closest('td'), input.closest('tr')]
  const move = cell && moveForKey(event, cell.cellIndex, input)
  if (!move || !line) return
  event.preventDefault()
  const [lines, column] = move
  const targetIndex = line.sectionRowIndex + lines
  if (column === ACCOUNT && targetIndex === body.rows.length) addLine()
  focusCell(body.rows[targetIndex], column)
}
