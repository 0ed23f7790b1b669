import type { ReactNode } from 'react'

export type DataTableColumn<Row> = {
  key: string
  header: ReactNode
  /** `index` counts the visible rows, across groups and without those of closed groups. */
  render: (row: Row, index: number) => ReactNode
  /** Makes the column sortable. */
  sort?: (row: Row) => string | number | boolean | null | undefined
  /**
   * Makes the column sortable in two steps: in this direction at the first click, in the other at the next. It is never
   * unsorted again.
   */
  firstSort?: 'asc' | 'desc'
  /** Cells that are aligned right never wrap. A long text there would push the other columns out of view. */
  align?: 'left' | 'right' | 'center'
  /** Digits of equal width; on by default unless the column is aligned left. */
  tabular?: boolean
  /** The maximum width in pixels. Longer content is truncated to one line. */
  truncate?: number
  /** Shows a bar behind the cell, in proportion to the column's largest value. */
  bar?: (row: Row) => number | null | undefined
  /**
   * The cells contain buttons or checkboxes. A click in such a cell never counts as a click on the row, even if it
   * misses the control.
   */
  controls?: boolean
  footer?: ReactNode
}

export type Columns<Row> = readonly DataTableColumn<Row>[]

/** Returns the attributes of a column's cells that the stylesheet uses. */
export function cellAttributes<Row>({ align = 'left', tabular = align !== 'left' }: DataTableColumn<Row>) {
  return { 'data-align': align, className: tabular ? 'tabular-nums' : undefined }
}

const barSize = (value: number | null | undefined) => (Number.isFinite(value) ? Math.abs(Number(value)) : 0)

/**
 * Returns for each column with bars a function that computes a row's share of the largest value. Undefined for a table
 * without bars.
 */
export function barShares<Row>(columns: Columns<Row>, rows: readonly Row[]) {
  if (!columns.some(({ bar }) => bar)) return undefined
  return columns.map(({ bar }) => {
    if (!bar) return undefined
    const scale = rows.reduce((largest, row) => Math.max(largest, barSize(bar(row))), 0) || 1
    return (row: Row) => barSize(bar(row)) / scale
  })
}
