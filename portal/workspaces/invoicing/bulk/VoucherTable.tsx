import type { Key, ReactNode } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import { classNames } from '#core/ui/classNames.ts'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'

const MIN_COLUMNS_WIDTH = 720

type RenderCell<Row> = (row: Row) => ReactNode

type Props<Row> = {
  label: string
  rows: Row[]
  rowKey: (row: Row) => Key
  renderCustomer: RenderCell<Row>
  /** The columns between the customer and the total. The keys are their headings. */
  middleColumns: Record<string, (row: Row) => string>
  renderTotal: RenderCell<Row>
  renderSituation: RenderCell<Row>
  empty: string
}

export const CellButton = (props: { onClick: () => void; children: ReactNode }) => (
  <button
    type="button"
    {...props}
    className="touch-target wrap-anywhere rounded-sm text-left font-semibold text-accent hover:underline"
  />
)

/** The vouchers of a batch or a cycle. In a narrow card, everything except the total is shown below the customer. */
export function VoucherTable<Row extends { error?: string | null }>(props: Props<Row>) {
  const { renderCustomer, middleColumns, renderTotal, renderSituation, ...table } = props
  const [box, width] = useElementWidth()
  const narrow = width < MIN_COLUMNS_WIDTH
  // A fixed width keeps the columns from moving when the states change.
  const renderSituationCell = (row: Row) => (
    <div className={classNames('wrap-anywhere whitespace-normal', !narrow && 'w-52')}>
      {renderSituation(row)}
      {row.error && <p className="mt-0.5 text-caption text-muted">{row.error}</p>}
    </div>
  )
  const renderCombinedCell = (row: Row) => (
    <div className="grid gap-1 py-1">
      <div>{renderCustomer(row)}</div>
      <p className="text-caption text-muted">
        {joinWithDots(...Object.values(middleColumns).map((formatCell) => formatCell(row)))}
      </p>
      {renderSituationCell(row)}
    </div>
  )
  const createColumn = (header: string, render: RenderCell<Row>): DataTableColumn<Row> => ({
    key: header,
    header,
    render,
  })
  const amount = { ...createColumn('Total', renderTotal), align: 'right' as const }
  const columns = narrow
    ? [createColumn('Cliente', renderCombinedCell), amount]
    : [
        createColumn('Cliente', renderCustomer),
        ...Object.entries(middleColumns).map(([header, formatCell]) =>
          createColumn(header, (row) => <span className="figures whitespace-nowrap">{formatCell(row)}</span>),
        ),
        amount,
        createColumn('Situación', renderSituationCell),
      ]
  return (
    <div ref={box}>
      <DataTable {...table} columns={columns} className="[&_td:first-child]:w-full" />
    </div>
  )
}
