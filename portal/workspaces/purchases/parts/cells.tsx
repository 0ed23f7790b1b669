import type { ReactNode } from 'react'
import { Pill } from '#core/ui/Pill.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { Cents } from '#locale/money.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { TwoLineCell } from '../../shared/page/RecordTable.tsx'
import type { StateLabels } from '../labels.ts'

export function StatePill({ states, state }: { states: StateLabels; state: string }) {
  return <Pill tone={states[state]?.tone}>{states[state]?.label}</Pill>
}

export function BalanceText({ cents, currency }: { cents: Cents; currency: string }) {
  return <span className={cents > 0 ? 'font-semibold text-warn' : 'text-muted'}>{centsToMoney(cents, currency)}</span>
}

export const DATE_COLUMN: DataTableColumn<{ fecha: string }> = {
  key: 'date',
  header: 'Fecha',
  tabular: true,
  render: ({ fecha }) => formatDate(fecha),
}

export const SUPPLIER_COLUMN: DataTableColumn<{ proveedorNombre: string }> = {
  key: 'supplier',
  header: 'Proveedor',
  truncate: 280,
  render: ({ proveedorNombre }) => proveedorNombre,
}

/**
 * Returns the column with the supplier's name and a second line. In a narrow column, the name is truncated and the
 * second line wraps.
 */
export const createSupplierColumn = <Row extends { proveedorNombre: string }>(
  secondLine: (row: Row) => ReactNode,
): DataTableColumn<Row> => ({
  key: 'supplier',
  header: 'Proveedor',
  render: (row) => (
    <div className="table-cut min-w-26 max-w-70 *:truncate *:last:whitespace-normal" title={row.proveedorNombre}>
      <TwoLineCell secondLine={secondLine(row)}>{row.proveedorNombre}</TwoLineCell>
    </div>
  ),
})

export const createOrderNumberColumn = (series: 'OC' | 'OP'): DataTableColumn<{ numero: number }> => ({
  key: 'number',
  header: '#',
  tabular: true,
  render: ({ numero }) => <span className="whitespace-nowrap font-semibold">{`${series} #${numero}`}</span>,
})

export const createMoneyColumn = <Field extends string>(
  header: string,
  field: Field,
): DataTableColumn<Record<Field, Cents> & { moneda: string }> => ({
  key: field,
  header,
  align: 'right',
  render: (row) => centsToMoney(row[field], row.moneda),
})
