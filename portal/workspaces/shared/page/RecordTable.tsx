import type { ReactNode } from 'react'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'

type Props<Row> = {
  label: string
  rows: readonly Row[]
  columns: Columns<Row>
  /** The columns for narrow windows: two, with `TwoLineCell`s, so that the figure is visible. */
  narrowColumns: Columns<Row>
  /**
   * The window width in pixels below which `narrowColumns` are used. The default (900) covers phones and upright
   * tablets. Use 1100 to cover small laptops too.
   */
  narrowUnder?: number
  onOpen?: (id: string) => void
  /** With both `maxHeight` and `sticky`, the rows scroll below a fixed header. */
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

/**
 * Returns the column with the buttons of each row, or no column if the user may not use them. Spread the result among
 * the other columns.
 */
export const createActionColumn = <Row,>(isAllowed: boolean, render: (row: Row) => ReactNode): Columns<Row> =>
  isAllowed ? [{ key: 'action', header: 'Acción', align: 'right', controls: true, render }] : []

/** A cell with a second line in muted text. */
export function TwoLineCell({ secondLine, children }: { secondLine?: ReactNode; children: ReactNode }) {
  return (
    <>
      <div>{children}</div>
      {secondLine && <div className="text-caption text-muted">{secondLine}</div>}
    </>
  )
}

/** The last cell of a narrow row: a state or an amount above the row's buttons. */
export const CellWithActions = ({ actions, children }: { actions: ReactNode; children: ReactNode }) => (
  <div className="grid justify-items-end gap-2">
    {children}
    {actions}
  </div>
)
