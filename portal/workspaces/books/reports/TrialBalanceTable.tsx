import { memo, useDeferredValue } from 'react'
import type { TrialBalance, TrialBalanceRow } from '#core/api/ledgerRecords.ts'
import { clickableRowProps } from '#kit/table/clickableRowProps.ts'
import { AccountName, AmountCell, AmountHeaders, BooksTable } from '../parts/BooksTable.tsx'

const INDENT_PX = 10

/**
 * The number of rows that fill the visible area. They are rendered first, before the rest of a long chart of accounts.
 */
const FIRST_ROWS = 60

type OnOpen = (accountId: string) => void

const AccountRow = memo(({ row, onOpen }: { row: TrialBalanceRow; onOpen: OnOpen }) => (
  <tr className={row.imputable ? undefined : 'font-bold'} {...clickableRowProps(() => onOpen(row.cuentaId))}>
    <td>
      <div style={{ paddingLeft: (row.nivel - 1) * INDENT_PX }}>
        <AccountName codigo={row.codigo} nombre={row.nombre} />
      </div>
    </td>
    <AmountCell side cents={row.debeCentavos} />
    <AmountCell side cents={row.haberCentavos} />
    <AmountCell side cents={row.saldoDeudorCentavos} />
    <AmountCell side cents={row.saldoAcreedorCentavos} />
  </tr>
))

/** Shows the trial balance. The totals are always those of the whole report, even if a search reduces `rows`. */
export function TrialBalanceTable({
  report,
  rows,
  searched,
  onOpen,
}: {
  report: TrialBalance
  rows: TrialBalanceRow[]
  searched?: boolean
  onOpen: OnOpen
}) {
  const renderedRows = useDeferredValue(rows, rows.slice(0, FIRST_ROWS))
  return (
    <BooksTable
      label="Sumas y saldos"
      boxClassName="max-h-[68vh]"
      // Beside an open sidebar, the columns move closer together, and the accounts stay visible while the table scrolls
      // sideways.
      className="sticky-first @max-3xl:[&_td]:text-note @max-3xl:[&_tr>:not(:first-child)]:pl-1.5 @max-3xl:[&_tr>:not(:last-child)]:pr-1.5 [&_td:nth-child(even)]:border-l [&_td:nth-child(even)]:border-l-line"
    >
      <thead>
        <tr>
          <th scope="col" rowSpan={2} className="min-w-36 align-bottom @xl:min-w-44 @3xl:min-w-56">
            Cuenta
          </th>
          {['Sumas', 'Saldos'].map((name) => (
            <th key={name} scope="col" colSpan={2} data-align="center" className="border-l">
              {name}
            </th>
          ))}
        </tr>
        <tr className="*:static *:w-[15%] *:shadow-none *:odd:border-l">
          <AmountHeaders names={['Debe', 'Haber', 'Deudor', 'Acreedor']} />
        </tr>
      </thead>
      <tbody>
        {renderedRows.map((row) => (
          <AccountRow key={row.cuentaId} row={row} onOpen={onOpen} />
        ))}
      </tbody>
      <tfoot>
        <tr>
          <td>{searched ? 'Totales de todas las cuentas' : 'Totales'}</td>
          <AmountCell cents={report.totalDebeCentavos} />
          <AmountCell cents={report.totalHaberCentavos} />
          <AmountCell cents={report.totalDeudorCentavos} />
          <AmountCell cents={report.totalAcreedorCentavos} />
        </tr>
      </tfoot>
    </BooksTable>
  )
}
