import { useNavigate } from 'react-router'
import { addFullStop, digitsOf } from '#base/text.ts'
import { useIsMounted } from '#base/useIsMounted.ts'
import type { Debtor } from '#core/api/invoicing/collectionRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { path } from '#core/api/path.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import type { Columns } from '#kit/table/columns.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { pluralize } from '../../shared/pluralize.ts'
import { formatAmount } from '../invoice/amounts.ts'

const MAX_DEBTORS = 10

/** Finds the debtor's sheet by the document number, because the report does not contain customer ids. */
async function findCustomerSheetUrl({ documentNumber, customerName }: Debtor) {
  const digits = digitsOf(documentNumber)
  const found = digits ? await invoicingApi.customers({ q: documentNumber, active: 'all' }) : undefined
  const customer = found?.items.find((candidate) => digitsOf(candidate.documentNumber) === digits)
  if (!customer) throw new Error(addFullStop(`No encontramos la ficha de ${customerName}`))
  return path`/facturacion?tab=customers&customer=${customer.id}`
}

export function Debtors({ debtors, currency }: { debtors: Debtor[]; currency: string }) {
  const openAction = useAction()
  const [navigate, isMounted] = [useNavigate(), useIsMounted()]
  const openCustomerSheet = (debtor?: Debtor) =>
    debtor &&
    openAction.run(async () => {
      const url = await findCustomerSheetUrl(debtor)
      if (isMounted()) await navigate(url)
    })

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
    <>
      <ActionLine {...openAction} className="mx-4.5 mb-3" />
      <RecordTable<(typeof rows)[number]>
        label={`Mayores deudores en ${currency}`}
        rows={rows}
        columns={columns}
        narrowColumns={narrowColumns}
        onOpen={(id) => openCustomerSheet(debtors[Number(id)])}
      />
    </>
  )
}
