import type { Debtor } from '#core/api/invoicing/collectionRecords.ts'
import type { Columns } from '#kit/table/columns.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { pluralize } from '../../shared/pluralize.ts'
import { formatAmount } from '../invoice/amounts.ts'

const MAX_DEBTORS = 10

export function Debtors({ debtors, currency }: { debtors: Debtor[]; currency: string }) {
  const renderAmount = (cents: Cents) => <span className="whitespace-nowrap">{formatAmount(cents, currency)}</span>
  const renderOverdue = ({ overdueCents }: Debtor) =>
    overdueCents > 0 && <span className="text-bad">{renderAmount(overdueCents)}</span>
  const columns: Columns<Debtor> = [
    {
      key: 'customer',
      header: 'Cliente',
      render: ({ customerName, documentNumber }) => (
        <>
          <span className="mr-1 font-semibold">{customerName}</span>{' '}
          <span className="whitespace-nowrap text-muted">{documentNumber}</span>
        </>
      ),
    },
    { key: 'vouchers', header: 'Facturas', align: 'right', render: ({ vouchers }) => vouchers },
    { key: 'overdue', header: 'Vencido', align: 'right', render: (debtor) => renderOverdue(debtor) || MISSING },
    { key: 'pending', header: 'Saldo total', align: 'right', render: ({ pendingCents }) => renderAmount(pendingCents) },
  ]
  const narrowColumns: Columns<Debtor> = [
    {
      key: 'customer',
      header: 'Cliente',
      render: ({ customerName, vouchers }) => (
        <TwoLineCell secondLine={pluralize(vouchers, 'factura', 'facturas')}>{customerName}</TwoLineCell>
      ),
    },
    {
      key: 'pending',
      header: 'Saldo total',
      align: 'right',
      render: (debtor) => (
        <TwoLineCell secondLine={debtor.overdueCents > 0 && <>Vencido {renderOverdue(debtor)}</>}>
          {renderAmount(debtor.pendingCents)}
        </TwoLineCell>
      ),
    },
  ]
  const rows = debtors.slice(0, MAX_DEBTORS).map((debtor, index) => ({ ...debtor, id: String(index) }))
  return (
    <RecordTable<(typeof rows)[number]>
      label={`Mayores deudores en ${currency}`}
      rows={rows}
      columns={columns}
      narrowColumns={narrowColumns}
    />
  )
}
