import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Customer, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { Pager } from '#kit/lists/Pager.tsx'
import { EmptyState, Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { CustomerVoucherDetail } from './CustomerVoucherDetail.tsx'
import { type CustomerVoucherRow, toCustomerVoucherRow } from './customerVoucherRow.ts'

const COLUMNS: Columns<CustomerVoucherRow> = [
  { key: 'date', header: 'Fecha', tabular: true, render: ({ date }) => date },
  { key: 'document', header: 'Comprobante', render: ({ type, number }) => `${type} · ${number}` },
  { key: 'amount', header: 'Total', align: 'right', render: ({ total }) => total },
  { key: 'source', header: 'Origen', render: ({ origin }) => <Pill>{origin}</Pill> },
]
const NARROW_COLUMNS: Columns<CustomerVoucherRow> = [
  {
    key: 'document',
    header: 'Comprobante',
    render: ({ type, number, date }) => <TwoLineCell secondLine={number}>{`${type} · ${date}`}</TwoLineCell>,
  },
  {
    key: 'amount',
    header: 'Total',
    align: 'right',
    render: ({ total, origin }) => <TwoLineCell secondLine={origin}>{total}</TwoLineCell>,
  },
]

type Props = { customer: Customer; setup: InvoicingSetup; onInvoice: (id: string) => void }

export function CustomerVouchers({ customer: { id, name }, setup, onInvoice }: Props) {
  const [page, setPage] = useState(1)
  const [opened, setOpened] = useState<CustomerVoucherRow>()
  const vouchers = useQuery({
    queryKey: ['invoicing', 'customer-documents', id, page],
    queryFn: () => invoicingApi.customerVouchers(id, page),
    placeholderData: keepPreviousData,
  })
  const lines = vouchers.data?.rows.map((row) => toCustomerVoucherRow(row, setup.types)) ?? []
  return (
    <TitledCard
      title="Comprobantes del cliente"
      description="Hacé clic en cualquier comprobante para ver el detalle completo y el PDF."
    >
      <ScreenState
        query={vouchers}
        loading={<EmptyState>Cargando comprobantes…</EmptyState>}
        empty="Este cliente todavía no tiene comprobantes registrados."
        isEmpty={() => !lines.length}
      >
        {({ pages }) => (
          <Refreshing active={vouchers.isPlaceholderData}>
            <RecordTable
              label="Comprobantes del cliente"
              rows={lines}
              columns={COLUMNS}
              narrowColumns={NARROW_COLUMNS}
              onOpen={(key) => setOpened(lines.find((line) => line.id === key))}
            />
            {pages > 1 && <Pager page={page} pages={pages} onPage={setPage} className="border-t px-4.5 py-2.5" />}
          </Refreshing>
        )}
      </ScreenState>
      {opened && (
        <CustomerVoucherDetail
          line={opened}
          customerName={name}
          canExport={setup.canExport}
          onInvoice={onInvoice}
          onClose={() => setOpened(undefined)}
        />
      )}
    </TitledCard>
  )
}
