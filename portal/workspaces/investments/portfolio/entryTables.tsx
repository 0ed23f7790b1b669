/*
 * Shows portfolio entries, either collections or movements, in a table with the same six columns.
 * The two exported components differ only in their labels, in two of the column heads and in the
 * columns that can be sorted. The entries arrive already filtered, and the table measures its own
 * box so that `moveMainColumnFirst` can arrange the columns around the amount.
 */
import { useElementWidth } from '#base/useElementSize.ts'
import type { PortfolioEntry } from '#core/api/portfolioRecords.ts'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { moveMainColumnFirst } from '#workspaces/shared/analytics/tables/moveMainColumnFirst.ts'

type Entries = { entries: PortfolioEntry[] }
/**
 * `heads` names the two columns whose meaning depends on the kind of entry. `sortedBy` lists
 * fields, not the heads that the user sees.
 */
type Props = Entries & {
  label: string
  heads: { nombre: string; tipo: string }
  sortedBy: Array<keyof PortfolioEntry>
}

function EntryTable({ entries, label, heads, sortedBy }: Props) {
  const [box, width] = useElementWidth()
  // `key` must be a field of the entry, because the sorting below reads the value through it.
  const columns: Array<DataTableColumn<PortfolioEntry> & { key: keyof PortfolioEntry }> = [
    { key: 'fecha', header: 'Fecha', tabular: true, render: ({ fecha }) => formatDate(fecha) },
    { key: 'nombre', header: heads.nombre, truncate: 360, render: ({ nombre }) => nombre },
    { key: 'cuenta', header: 'Cuenta', truncate: 220, render: ({ cuenta }) => cuenta },
    { key: 'tipo', header: heads.tipo, render: ({ tipo }) => tipo },
    {
      key: 'importe',
      header: 'Importe informado',
      align: 'right',
      // One table can mix currencies, so each row uses its own: 5000 cents in EUR read as 50,00 in
      // EUR.
      render: ({ importe, moneda }) => <span className="font-semibold">{formatCents(importe, moneda)}</span>,
    },
    { key: 'estado', header: 'Estado', render: ({ estado }) => estado },
  ]
  // A column outside `sortedBy` is passed on without a `sort` function. The others sort by the
  // stored value, so the formatting of dates and amounts has no effect on the order.
  const sortable = columns.map((column) =>
    sortedBy.includes(column.key) ? { ...column, sort: (entry: PortfolioEntry) => entry[column.key] } : column,
  )
  return (
    <div ref={box}>
      <DataTable
        label={label}
        columns={moveMainColumnFirst(sortable, width, ({ key }) => key === 'importe')}
        rows={entries}
        rowKey={({ id }) => id}
      />
    </div>
  )
}

/**
 * Collections can be sorted by date, investment or amount.
 */
export const CollectionsTable = ({ entries }: Entries) => (
  <EntryTable
    label="Cobros"
    entries={entries}
    heads={{ nombre: 'Inversión', tipo: 'Concepto' }}
    sortedBy={['fecha', 'nombre', 'importe']}
  />
)

/**
 * Movements can be sorted by date only.
 */
export const MovementsTable = ({ entries }: Entries) => (
  <EntryTable
    label="Movimientos"
    entries={entries}
    heads={{ nombre: 'Descripción', tipo: 'Movimiento' }}
    sortedBy={['fecha']}
  />
)
