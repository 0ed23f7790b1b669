import { memo } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { BankMovement } from '#core/api/bankRecords.ts'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import { TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { BankLogo } from '../BankLogo.tsx'
import { MovementAmount, type MovementRowsProps } from './movementParts.tsx'
import { referenceLabel } from './movementRules.ts'

/** In a narrow column, truncates the company instead of the account number, which tells two rows apart. */
function AccountCell({ banco, empresa, cuenta, moneda }: BankMovement) {
  return (
    <div
      title={joinWithDots(banco, empresa, cuenta, moneda)}
      className="grid grid-cols-[auto_minmax(0,1fr)] items-center gap-x-2.5 *:first:row-span-2"
    >
      <BankLogo bank={banco} size={28} />
      <div className="cut-line">{banco}</div>
      <div className="flex gap-1 text-caption text-muted print:flex-wrap *:cut-line">
        {empresa && <span>{`${empresa} ·`}</span>}
        <span className="max-w-full shrink-0">{joinWithDots(cuenta, moneda)}</span>
      </div>
    </div>
  )
}

const COLUMNS: Columns<BankMovement> = [
  { key: 'fecha', header: 'Fecha', tabular: true, render: ({ fecha }) => formatDate(fecha) },
  { key: 'cuenta', header: 'Banco y cuenta', render: (movement) => <AccountCell {...movement} /> },
  {
    key: 'movimiento',
    header: 'Movimiento',
    render: (movement) => (
      <div title={movement.descripcion} className="*:cut-line *:first:font-semibold">
        <TwoLineCell
          secondLine={joinWithDots(referenceLabel(movement), movement.importe == null && 'Sin importe informado')}
        >
          {movement.descripcion}
        </TwoLineCell>
      </div>
    ),
  },
  {
    key: 'importe',
    header: 'Importe',
    align: 'right',
    render: (movement) => <MovementAmount movement={movement} missing={MISSING} debitClassName="text-bad" />,
  },
  {
    key: 'saldo',
    header: 'Saldo informado',
    align: 'right',
    render: ({ saldo, moneda }) => formatCents(saldo, moneda),
  },
]

/**
 * On screen, the column widths are fixed, so that loading more rows does not move the columns. On paper, they adapt to
 * the content. The header sticks below the tabs.
 */
const TABLE_CLASS = [
  'overflow-visible not-print:[&_table]:table-fixed not-print:[&_th:first-child]:w-27',
  'not-print:[&_th:nth-child(2)]:w-[33%] not-print:[&_th:nth-child(n+4)]:w-37',
  '[&_th]:top-(--bar-height) in-[[data-widget]:not([data-flat])]:[&_th]:top-0',
  '[&_tr>:first-child]:pl-4.5 [&_tr>:last-child]:pr-4.5',
].join(' ')

/** Tables with more rows render only the visible ones, so that scrolling stays smooth. */
const ROWS_RENDERED_AT_ONCE = 50

export const MovementsTable = memo(({ movements, onOpen }: MovementRowsProps) => (
  <DataTable
    sticky
    label="Movimientos bancarios"
    columns={COLUMNS}
    rows={movements}
    rowKey={(_, position) => position}
    longFrom={ROWS_RENDERED_AT_ONCE}
    onRowClick={onOpen}
    className={TABLE_CLASS}
  />
))
