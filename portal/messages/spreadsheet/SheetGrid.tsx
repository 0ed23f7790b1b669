import { type MouseEvent, useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useElementSize } from '#base/useElementSize.ts'
import type { CellStyle, SheetData } from '#core/api/fileRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { columnLetters, SHEET_HEADER_HEIGHT, SHEET_ROWNUM_WIDTH } from '../files/sheetGrid.ts'
import { LAYER, SheetRows } from './SheetRows.tsx'
import { layOutSheet, visibleRows } from './sheetLayout.ts'

/**
 * If the frozen columns take up a larger share of the width, let them scroll. Otherwise they would always cover the
 * others.
 */
const MAX_FROZEN_SHARE = 0.7

/** Longer sheets are mostly empty: the server sends at most 500 rows, but one of them may be row 1,000,000. */
const MAX_SELECTED_ROWS = 500

const rowOf = (node?: Node | null) => node?.parentElement?.closest('tr')

const renderGap = (height: number) => height > 0 && <tr style={{ height }} />

type Props = { sheet: SheetData; styles: CellStyle[]; compact: boolean; label: string }

/**
 * Renders only the frozen and the visible rows. Two empty rows take up the space of the others. If the user selects
 * several rows and scrolls, all rows are rendered, or those that scroll away would be missing when the selection is
 * copied. That may take a second, so a selection in a single row does not count.
 */
export function SheetGrid({ sheet, styles, compact, label }: Props) {
  const layout = useMemo(() => layOutSheet(sheet, compact), [sheet, compact])
  const [ref, size] = useElementSize()
  const [scrollTop, setScrollTop] = useState(0)
  const [selecting, setSelecting] = useState(false)
  const clickedCell = useRef<HTMLTableCellElement>(null)
  const rendersAll = selecting && layout.rowCount <= MAX_SELECTED_ROWS
  const { first, last, above, below } = rendersAll
    ? visibleRows(layout, 0, Number.POSITIVE_INFINITY)
    : visibleRows(layout, scrollTop, size.height)

  /** A click with Shift selects all rows from the cell that was clicked before, which may have scrolled away. */
  function renderSelectedRows({ shiftKey, target, currentTarget }: MouseEvent) {
    // The user is dragging the scrollbar.
    if (target === currentTarget) return
    if (!shiftKey) clickedCell.current = (target as Element).closest('td')
    const start = clickedCell.current
    if (!shiftKey || !start) return
    const rowIndex = start.closest('tr')?.ariaRowIndex
    // A frozen row is still in the page, but not the rows between it and the visible ones.
    const isFrozen = Number(rowIndex) <= layout.frozenRows + 1
    if (start.isConnected && !(isFrozen && above)) return
    flushSync(() => setSelecting(true))
    const row = currentTarget.querySelector<HTMLTableRowElement>(`[aria-rowindex="${rowIndex}"]`)
    if (start.isConnected || !row) return
    const cell = row.cells[start.cellIndex] ?? row
    // A selection that goes upward contains the cell's text only if it starts after that text.
    const isUpward = cell.compareDocumentPosition(target as Element) & Node.DOCUMENT_POSITION_PRECEDING
    getSelection()?.collapse(cell, isUpward ? cell.childNodes.length : 0)
  }

  const frozenInFile = sheet.congeladas?.columnas ?? 0
  const frozenWidth = layout.columns.find(({ index }) => index >= frozenInFile)?.left ?? layout.width
  const frozenColumns = frozenWidth > size.width * MAX_FROZEN_SHARE ? 0 : frozenInFile
  const rows = { layout, styles, frozenColumns, gridlines: sheet.cuadricula }

  return (
    <section
      ref={ref}
      aria-label={label}
      tabIndex={compact ? undefined : 0}
      onMouseDown={renderSelectedRows}
      onScroll={({ currentTarget }) => {
        setScrollTop(currentTarget.scrollTop)
        const { anchorNode = null, focusNode } = getSelection() ?? {}
        setSelecting(currentTarget.contains(anchorNode) && rowOf(anchorNode) !== rowOf(focusNode))
      }}
      className={classNames(
        '-outline-offset-2 keeps-own-position',
        compact ? 'h-75 overflow-hidden' : 'max-h-[68vh] overflow-auto',
      )}
    >
      <table aria-rowcount={layout.rowCount + 1} style={{ width: layout.width }}>
        <colgroup>
          <col style={{ width: SHEET_ROWNUM_WIDTH }} />
          {layout.columns.map(({ index, width }) => (
            <col key={index} style={{ width }} />
          ))}
        </colgroup>
        <thead>
          <tr aria-rowindex={1} style={{ height: SHEET_HEADER_HEIGHT }}>
            <td style={{ top: 0, left: 0, zIndex: LAYER.corner }} />
            {layout.columns.map(({ index, left }) => {
              const position = index < frozenColumns ? { left, zIndex: LAYER.corner } : { zIndex: LAYER.frozenRow }
              return (
                <th key={index} scope="col" style={{ top: 0, ...position }}>
                  {columnLetters(index)}
                </th>
              )
            })}
          </tr>
        </thead>
        <tbody>
          <SheetRows {...rows} first={1} last={layout.frozenRows} />
          {renderGap(above)}
          <SheetRows {...rows} first={first} last={last} />
          {renderGap(below)}
        </tbody>
      </table>
    </section>
  )
}
