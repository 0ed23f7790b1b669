// Calculates the positions of a sheet's rows and columns. Never loops over empty rows, since there may be a million of
// them.
import { clamp } from '#base/values.ts'
import type { SheetData } from '#core/api/fileRecords.ts'
import { SHEET_ROW_HEIGHT, SHEET_ROWNUM_WIDTH } from '../files/sheetGrid.ts'

const MAX_COMPACT_ROWS = 16
/** With more frozen rows, there would be no space for the rows that scroll. */
const MAX_FROZEN_ROWS = 20
const OVERSCAN_PX = 240
/** Browsers limit the height of an element to some million pixels, and to even less on high-resolution screens. */
const MAX_HEIGHT_PX = 6_000_000

/**
 * Returns how many indexes pass a test, by binary search. All indexes after the first one that fails must fail, too.
 */
function countPassingIndexes(length: number, passes: (index: number) => boolean): number {
  let [low, high] = [0, length]
  while (low < high) {
    const middle = (low + high) >> 1
    if (passes(middle)) low = middle + 1
    else high = middle
  }
  return low
}

export function layOutSheet({ filas, anchos, combinadas, congeladas }: SheetData, compact: boolean) {
  const lastRow = filas.at(-1)?.r ?? 0
  const rowCount = compact ? Math.min(lastRow, MAX_COMPACT_ROWS) : lastRow
  const rows = new Map(filas.map((row) => [row.r, row]))

  let extra = 0
  const extraHeights = filas.map(({ h }) => (extra += (h ?? SHEET_ROW_HEIGHT) - SHEET_ROW_HEIGHT))
  function topOf(row: number) {
    const storedRowsAbove = countPassingIndexes(filas.length, (index) => (filas[index]?.r ?? row) < row)
    return (row - 1) * SHEET_ROW_HEIGHT + (extraHeights[storedRowsAbove - 1] ?? 0)
  }

  let width = SHEET_ROWNUM_WIDTH
  const columns = anchos.flatMap((own, index) => {
    width += own
    return own > 0 ? { index, width: own, left: width - own } : []
  })

  return {
    rowCount,
    columns,
    width,
    merges: combinadas,
    frozenRows: Math.min(congeladas?.filas ?? 0, rowCount, MAX_FROZEN_ROWS),
    topOf,
    rowAt: (y: number) => countPassingIndexes(rowCount, (index) => topOf(index + 1) <= y),
    heightOf: (row: number) => rows.get(row)?.h ?? SHEET_ROW_HEIGHT,
    cellAt: (row: number, column: number) => rows.get(row)?.c[column],
  }
}

export type SheetLayout = ReturnType<typeof layOutSheet>

/**
 * Returns the rows to render below the frozen rows, and the heights of the empty space above and below the rendered
 * rows.
 */
export function visibleRows({ rowCount, frozenRows, topOf, rowAt }: SheetLayout, scrollTop: number, height: number) {
  const totalHeight = topOf(rowCount + 1)
  const scrollable = Math.min(totalHeight, MAX_HEIGHT_PX)
  // If the sheet is higher than browsers allow, let its rows move faster than the scroll bar, so that the user can
  // reach the last row.
  const skipped = Math.round((totalHeight - scrollable) * clamp(scrollTop / (MAX_HEIGHT_PX - height), 0, 1))
  const y = scrollTop + skipped
  const first = Math.max(frozenRows + 1, rowAt(y - Math.min(scrollTop, OVERSCAN_PX)))
  const last = Math.max(first - 1, rowAt(y + height + OVERSCAN_PX))
  const above = Math.max(0, topOf(first) - topOf(frozenRows + 1) - skipped)
  const below = Math.max(0, scrollable - (topOf(last + 1) - skipped))
  return { first, last, above, below }
}

/**
 * Returns the cells of the rows `first` to `last`. A merged range becomes one cell that covers only the rendered part
 * of the range. So its text stays visible when its first row or column is not rendered.
 */
export function cellsOfRows({ columns, merges, heightOf, cellAt }: SheetLayout, first: number, last: number) {
  const numbers = Array.from({ length: last - first + 1 }, (_, index) => first + index).filter(heightOf)
  const visibleMerges = merges.filter(([top, , bottom]) => top <= last && bottom >= first)

  return numbers.map((number) => {
    const mergesInRow = visibleMerges.filter(([top, , bottom]) => top <= number && number <= bottom)
    const cells = columns.flatMap((column) => {
      const merge = mergesInRow.find(([, left, , right]) => left <= column.index && column.index <= right)
      const [top, left, bottom, right] = merge ?? [number, column.index, number, column.index]
      const coveredRows = merge ? numbers.filter((row) => top <= row && row <= bottom) : [number]
      const coveredColumns = merge ? columns.filter(({ index }) => left <= index && index <= right) : [column]
      if (coveredRows[0] !== number || coveredColumns[0] !== column) return []
      const height = coveredRows.reduce((sum, row) => sum + heightOf(row), 0)
      return {
        column,
        lastColumn: right,
        cell: cellAt(top, left),
        rowSpan: coveredRows.length,
        colSpan: coveredColumns.length,
        height,
      }
    })
    return { number, cells }
  })
}
