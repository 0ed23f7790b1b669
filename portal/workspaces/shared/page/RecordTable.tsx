import type { ReactNode } from 'react'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'

type Props<Row> = {
  label: string
  rows: readonly Row[]
  columns: Columns<Row>
  /** On a telephone or an upright tablet: two columns of `TwoLineCell` cells, so that the figure is in sight. */
  narrowColumns: Columns<Row>
  /** The window's width under which they stand, for a table that needs more room than most. */
  narrowUnder?: number
  rowClassName?: (row: Row) => string | undefined
  onOpen?: (id: string) => void
  /** With both, it scrolls in a box of its own under its head. */
  maxHeight?: number | string
  sticky?: boolean
}

export function RecordTable<Row extends { id: string }>(props: Props<Row>) {
  const { columns, narrowColumns, narrowUnder = 900, onOpen, ...table } = props
  const narrow = useMediaQuery(`(width < ${narrowUnder}px)`)
  return (
    <DataTable
      {...table}
      columns={narrow ? narrowColumns : columns}
      rowKey={({ id }) => id}
      onRowClick={onOpen && (({ id }) => onOpen(id))}
    />
  )
}

/** The column of the rows' buttons, to be spread among the others. None for a user who gets no buttons. */
export const actionColumn = <Row,>(offered: boolean, render: (row: Row) => ReactNode): Columns<Row> =>
  offered ? [{ key: 'action', header: 'Acción', align: 'right', controls: true, render }] : []

/** A cell with a second, muted line. */
export function TwoLineCell({ secondLine, children }: { secondLine?: ReactNode; children: ReactNode }) {
  return (
    <>
      <div>{children}</div>
      {secondLine && <div className="text-caption text-muted">{secondLine}</div>}
    </>
  )
}

/** The last cell of a narrow row: a state or an amount, over the row's buttons. */
export const CellWithActions = ({ actions, children }: { actions: ReactNode; children: ReactNode }) => (
  <div className="grid justify-items-end gap-2">
    {children}
    {actions}
  </div>
)
