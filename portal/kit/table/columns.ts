import type { ReactNode } from 'react'

export type DataTableColumn<Row> = {
  key: string
  header: ReactNode
  /** `index` counts the visible rows of the whole table. Rows of closed groups are not counted. */
  render: (row: Row, index: number) => ReactNode
  /** Makes the column sortable. */
  sort?: (row: Row) => string | number | boolean | null | undefined
  /**
   * Makes the column sortable, and sets the direction after the first click on the header. Further clicks switch
   * between the two directions, and the column never becomes unsorted again.
   */
  firstSort?: 'asc' | 'desc'
  /**
   * Cells with `right` never wrap. Do not use it for long texts, because they would push the other columns out of view.
   */
  align?: 'left' | 'right' | 'center'
  /** Whether all digits have the same width. True by default, unless the column is aligned left. */
  tabular?: boolean
  /** The maximum width in pixels. Longer content is truncated to one line. */
  truncate?: number
  /** Shows a bar behind the cell. Its length is in proportion to the largest value of the column. */
  bar?: (row: Row) => number | null | undefined
  /**
   * Set this if the cells contain buttons or checkboxes. A click in such a cell never counts as a click on the row,
   * even if the user misses the button.
   */
  controls?: boolean
  footer?: ReactNode
}

export type Columns<Row> = readonly DataTableColumn<Row>[]

/** Returns the attributes of a column's cells that the stylesheet uses. */
export function cellAttributes<Row>({ align = 'left', tabular = align !== 'left' }: DataTableColumn<Row>) {
  return { 'data-align': align, className: tabular ? 'tabular-nums' : undefined }
}

const absoluteOrZero = (value: number | null | undefined) => (Number.isFinite(value) ? Math.abs(Number(value)) : 0)

/**
 * For each column with bars, returns a function that computes the length of a row's bar, from 0 to 1. Returns undefined
 * if no column has bars.
 */
export function createBarScales<Row>(columns: Columns<Row>, rows: readonly Row[]) {
  if (!columns.some(({ bar }) => bar)) return undefined
  return columns.map(({ bar }) => {
    if (!bar) return undefined
    const scale = rows.reduce((largest, row) => Math.max(largest, absoluteOrZero(bar(row))), 0) || 1
    return (row: Row) => absoluteOrZero(bar(row)) / scale
  })
}
