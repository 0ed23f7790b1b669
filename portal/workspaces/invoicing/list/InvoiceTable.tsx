/*
 * Renders the invoice list as a table for wide screens. The data columns are fixed, a checkbox
 * column comes first if rows can be selected, and the actions come last. A changed selection
 * creates new column definitions, but the memoized cells skip rendering as long as their row is
 * the same object. The selection itself is held by the parent.
 */
import { memo } from 'react'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { InvoiceStatePill } from '../parts/InvoiceStatePill.tsx'
import { automationNotes, type InvoiceListRow } from './listRows.ts'
import { type ActionPermissions, RowActions, RowCheckbox, type RowsProps, type SetSelection } from './rowControls.tsx'

type Column = DataTableColumn<InvoiceListRow>

const SECOND_LINE = 'text-caption text-muted leading-4'

/**
 * `memo` compares `row` by identity, so this helps only because the list reuses the converted
 * rows. A voucher without a letter shows a dot, which keeps the texts aligned.
 */
const VoucherCell = memo(({ row: { letter, type, number } }: { row: InvoiceListRow }) => (
  <div className="flex items-center gap-2.5 whitespace-nowrap">
    <span className="grid size-8 shrink-0 place-items-center rounded-compact bg-soft font-bold text-muted">
      {letter || '·'}
    </span>
    <div>
      <div className="font-semibold">{type}</div>
      <div className={`${SECOND_LINE} tabular-nums`}>{number}</div>
    </div>
  </div>
))

/**
 * Long names and addresses are cut off, so the `title` carries the full text. For the recipient it
 * also tells whether the mail is sent automatically.
 */
const CustomerCell = memo(({ row: { customer, mailRecipient, autoSendMail } }: { row: InvoiceListRow }) => (
  <div className="grid min-w-36 grid-cols-1">
    <div title={customer} className="truncate font-semibold">
      {customer}
    </div>
    {mailRecipient && (
      <div
        title={autoSendMail ? `Envío automático a ${mailRecipient}` : mailRecipient}
        className={`${SECOND_LINE} flex items-center gap-1.25`}
      >
        <EnvelopeIcon className="size-3.25" />
        <span className="truncate">{mailRecipient}</span>
      </div>
    )}
  </div>
))

/**
 * The text of a note serves as its key, so the notes of one row must differ from each other.
 */
const StateCell = memo(({ row }: { row: InvoiceListRow }) => (
  <>
    <InvoiceStatePill state={row.state} label={row.label} test={row.test} />
    {automationNotes(row).map(({ text, good }) => (
      <div key={text} className={`whitespace-nowrap text-caption ${good ? 'text-ok' : 'text-warn'}`}>
        {text}
      </div>
    ))}
  </>
))

/**
 * Defined once outside the component, as these columns depend on nothing but the row. The checkbox
 * and action columns need properties and are created while rendering.
 */
const COLUMNS: Column[] = [
  { key: 'voucher', header: 'Comprobante', render: (row) => <VoucherCell row={row} /> },
  { key: 'customer', header: 'Cliente', render: (row) => <CustomerCell row={row} /> },
  { key: 'date', header: 'Fecha', tabular: true, render: ({ date }) => formatDate(date) },
  {
    key: 'total',
    header: 'Total',
    align: 'right',
    render: ({ amount, currency }) => <span className="font-semibold">{formatAmount(amount, currency)}</span>,
  },
  { key: 'state', header: 'Situación', render: (row) => <StateCell row={row} /> },
]

/**
 * `onSelection` is a separate parameter because it is optional in `RowsProps`, and the caller has
 * already checked that it exists.
 */
function createCheckboxColumn({ rows, selection }: RowsProps, onSelection: SetSelection): Column {
  // Filters and maps in one pass, since `flatMap` drops empty arrays: if only the first and third
  // of three rows are sendable, their two keys remain.
  const sendable = rows.flatMap((row) => (row.sendable ? row.key : []))
  // With three sendable rows and one of them ticked, this is false and the header checkbox is
  // mixed. Ticking the header adds the sendable keys to the selection, while unticking it empties
  // the whole selection. For an empty list `every` is true, but then the header has no checkbox.
  const allSelected = sendable.every((id) => selection.has(id))
  return {
    key: 'tick',
    header: sendable.length ? (
      <Checkbox
        aria-label="Seleccionar todos los comprobantes enviables de esta página"
        checked={allSelected}
        mixed={!allSelected && selection.size > 0}
        onChange={(on) => onSelection((ids) => (on ? [...ids, ...sendable] : []))}
        className="-my-0.5 print:hidden"
      />
    ) : (
      <span className="sr-only">Seleccionar para enviar</span>
    ),
    render: (row) => <RowCheckbox row={row} ticked={selection.has(row.key)} onSelection={onSelection} />,
  }
}

const Actions = memo(RowActions)

export const InvoiceTable = memo(({ canExport, onDuplicate, ...props }: RowsProps & ActionPermissions) => {
  const { rows, selection, onSelection } = props
  const actions: Column = {
    key: 'actions',
    header: <span className="sr-only">Acciones</span>,
    // The actions do not depend on the selection, so ticking a row does not render them again,
    // provided that `onDuplicate` is a stable function.
    render: (row) => <Actions row={row} canExport={canExport} onDuplicate={onDuplicate} />,
  }
  // The extra padding goes to whichever column comes first, so it also fits when there is no
  // checkbox column.
  return (
    <DataTable
      label="Comprobantes"
      columns={[...(onSelection ? [createCheckboxColumn(props, onSelection)] : []), ...COLUMNS, actions]}
      rows={rows}
      rowKey={({ key }) => key}
      rowClassName={({ key }) => (selection.has(key) ? 'group bg-accent-soft/45' : 'group')}
      onRowClick={props.onOpen}
      className="[&_tr>:first-child]:pl-4.5"
    />
  )
})
