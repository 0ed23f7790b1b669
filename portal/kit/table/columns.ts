import type { ReactNode } from 'react'

export type DataTableColumn<Row> = {
  key: string
  header: ReactNode
  /** `index` counts the rows shown, across groups and without those of closed groups. */
  render: (row: Row, index: number) => ReactNode
  /** Makes the column sortable. */
  sort?: (row: Row) => string | number | boolean | null | undefined
  /** Makes it sortable in two steps: this direction at the first click, the other at the next. Never unsorted. */
  firstSort?: 'asc' | 'desc'
  align?: 'left' | 'right' | 'center'
  /** Digits of equal width; on by default unless the column is aligned left. */
  tabular?: boolean
  /** The cell stays on one line of at most so many pixels. */
  truncate?: number
  /** Draws a bar behind the cell, in proportion to the column's largest. */
  bar?: (row: Row) => number | null | undefined
  /** Its cells hold buttons or check boxes: a click in them, or a near miss, is no click on the row. */
  controls?: boolean
  footer?: ReactNode
}

export type Columns<Row> = readonly DataTableColumn<Row>[]

/** What the stylesheet reads of a column, for its cell in any row. */
export function cellClasses<Row>({ align = 'left', tabular = align !== 'left' }: DataTableColumn<Row>) {
  return { 'data-align': align, className: tabular ? 'tabular-nums' : undefined }
}

const barSize = (value: number | null | undefined) => (Number.isFinite(value) ? Math.abs(Number(value)) : 0)

/** For each column with bars, a row's share of the largest of all rows. Nothing for a table without bars. */
export function barShares<Row>(columns: Columns<Row>, rows: readonly Row[]) {
  if (!columns.some(({ bar }) => bar)) return undefined
  return columns.map(({ bar }) => {
    if (!bar) return undefined
    const scale = rows.reduce((largest, row) => Math.max(largest, barSize(bar(row))), 0) || 1
    return (row: Row) => barSize(bar(row)) / scale
  })
}
