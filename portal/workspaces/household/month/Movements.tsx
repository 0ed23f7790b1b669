/*
 * Lists the month's movements with filter chips, a CSV export and, when `writes` is given, a
 * delete button on each row. The chosen filter narrows `movements` to `rows`, and both the table
 * and the export use `rows`, so the file holds what the user sees. The description and amount
 * renderers serve the wide and the narrow columns alike.
 */
import { useMemo, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { PersonalMovement } from '#core/api/personalFinanceRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { Columns, DataTableColumn } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import { RecordTable, TwoLineCell } from '#workspaces/shared/page/RecordTable.tsx'
import type { Writes } from '#workspaces/shared/page/useWrites.ts'
import { DeleteButton } from '../forms/DeleteButton.tsx'
import { formatAmount, PAYMENT_METHOD_LABELS } from '../householdLabels.ts'
import type { ViewProps } from '../useHouseholdData.ts'
import { exportMovementsCsv, formatInstallmentNumber, MOVEMENT_FILTERS } from './monthRules.ts'

/** Classes that keep the other columns narrow, so that the description gets the remaining space. */
const CELL_CLASSES = '[&_td:has(button)]:w-0 [&_tr>*]:px-1.5 [&_tr>:first-child]:pl-4.5 [&_tr>:last-child]:pr-4.5'

/**
 * The second line is for purchases in instalments: the third of twelve reads «Cuota 3/12»,
 * followed by the card name. For a single payment the expression is false.
 */
const renderDescription = (movement: PersonalMovement) => (
  <TwoLineCell
    secondLine={
      movement.installmentsTotal > 1 && joinWithDots(`Cuota ${formatInstallmentNumber(movement)}`, movement.cardName)
    }
  >
    <span className="wrap-anywhere font-medium">{movement.title}</span>
  </TwoLineCell>
)

/**
 * The sign comes from `kind`, not from the number: an income gets a plus and the `ok` colour, and
 * everything else gets a minus. The amount is the movement's impact on this month, not necessarily
 * the whole purchase.
 */
const renderAmount = ({ kind, monthImpactCents, currency }: PersonalMovement) => (
  <span className={`figures font-semibold ${kind === 'income' ? 'text-ok' : ''}`}>
    {`${kind === 'income' ? '+' : '-'}${formatAmount(monthImpactCents, currency)}`}
  </span>
)

const COLUMNS: Columns<PersonalMovement> = [
  { key: 'date', header: 'Fecha', tabular: true, render: ({ date }) => formatDate(date) },
  { key: 'title', header: 'Descripción', render: renderDescription },
  { key: 'category', header: 'Categoría', render: ({ category }) => <Pill>{category}</Pill> },
  { key: 'method', header: 'Medio', render: ({ paymentMethod }) => PAYMENT_METHOD_LABELS[paymentMethod] },
  { key: 'amount', header: 'Importe', align: 'right', render: renderAmount },
]

const NARROW_COLUMNS: Columns<PersonalMovement> = [
  {
    key: 'title',
    header: 'Descripción',
    // `renderDescription` is itself a two-line cell, so an instalment purchase takes three lines
    // here: title, instalment, then category and payment method.
    render: (row) => (
      <TwoLineCell secondLine={joinWithDots(row.category, PAYMENT_METHOD_LABELS[row.paymentMethod])}>
        {renderDescription(row)}
      </TwoLineCell>
    ),
  },
  {
    key: 'amount',
    header: 'Importe',
    align: 'right',
    // The date has no column in this layout, so it goes below the amount.
    render: (row) => <TwoLineCell secondLine={formatDate(row.date)}>{renderAmount(row)}</TwoLineCell>,
  },
]

/**
 * Unlike the constant columns, this one is built inside the component, because its buttons need
 * the current `writes` and the data on display.
 */
const createDeleteButtonColumn = (
  writes: Writes,
  displayedData: ViewProps['data'],
): DataTableColumn<PersonalMovement> => ({
  key: 'delete',
  header: <span className="sr-only">Acciones</span>,
  align: 'right',
  controls: true,
  // Deleting acts on the whole purchase, although the row shows one month's share. With
  // `installmentsTotal` 6 the confirmation therefore warns that all 6 instalments go, including
  // those of other months. A single payment passes no extra message.
  render: ({ id, title, installmentsTotal, monthImpactCents, currency }) => (
    <DeleteButton
      writes={writes}
      label="Eliminar movimiento"
      recordName={joinWithDots(title, formatAmount(monthImpactCents, currency))}
      confirmationMessage={
        installmentsTotal > 1
          ? `Se elimina la compra entera: sus ${installmentsTotal} cuotas, también las de otros meses.`
          : undefined
      }
      remove={() => apiClient.pfDeleteMovement(id, displayedData)}
      errorText="No pudimos eliminar el movimiento."
    />
  ),
})

export function Movements({ data, writes }: ViewProps) {
  const { movements, mes, moneda } = data
  const [filter, setFilter] = useState('all')
  // A filter value without an entry in `MOVEMENT_FILTERS` falls back to `Boolean`, which is true
  // for every movement object, so the list stays complete. The memo keeps the same array until the
  // movements or the filter change.
  const rows = useMemo(
    () => movements.filter(MOVEMENT_FILTERS.find(({ value }) => value === filter)?.matches ?? Boolean),
    [movements, filter],
  )
  // An empty array lets both column sets spread it without a condition, and a read-only view
  // simply has no delete column.
  const deleteColumns = writes ? [createDeleteButtonColumn(writes, data)] : []
  return (
    <Card className={`min-w-0 overflow-clip ${CELL_CLASSES}`}>
      <div className="flex min-h-14 items-center justify-between gap-2 p-3 print:hidden">
        <FilterChips label="Filtrar movimientos" chips={MOVEMENT_FILTERS} value={filter} onChange={setFilter} />
        {rows.length > 0 && <CsvButton label="CSV" file={() => exportMovementsCsv(rows, mes, moneda)} />}
      </div>
      {rows.length ? (
        <RecordTable
          label="Movimientos"
          rows={rows}
          columns={[...COLUMNS, ...deleteColumns]}
          narrowColumns={[...NARROW_COLUMNS, ...deleteColumns]}
        />
      ) : (
        <EmptyState>No hay movimientos registrados para este mes.</EmptyState>
      )}
    </Card>
  )
}
