import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { type ReactNode, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { ImportBatch, ImportRow } from '#core/api/invoicing/batchRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { VoucherType } from '#core/api/invoicing/setupRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { Refreshing } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { Counters, ReviewedTotals } from '../bulk/Counters.tsx'
import { DetailState } from '../bulk/DetailState.tsx'
import { BATCH_POLL_MS } from '../bulk/labels.ts'
import { CardPager } from '../bulk/RecordList.tsx'
import { CellButton, VoucherTable } from '../bulk/VoucherTable.tsx'
import { formatAmount } from '../invoice/amounts.ts'
import { FileLinesSummary } from './FileLinesSummary.tsx'
import { ImportRowCard } from './ImportRowCard.tsx'
import { IMPORT_STATE_LABELS, ImportStatePill } from './ImportStatePill.tsx'

const TO_REVIEW = 'Por revisar'
const ROWS_TITLE = 'Clientes y comprobantes del archivo'

const MIDDLE_COLUMNS = {
  Referencia: ({ reference }: ImportRow) => reference || TO_REVIEW,
  Fecha: ({ date }: ImportRow) => (date ? formatDate(date) : TO_REVIEW),
}

function ImportSummary({ batch, children }: { batch: ImportBatch; children: ReactNode }) {
  const { name, issuer, files, state } = batch
  return (
    <TitledCard
      title={name}
      description={joinWithDots(issuer, files.join(', '))}
      action={<ImportStatePill state={state} />}
    >
      <div className="grid grid-cols-1 gap-3.5 px-4.5 pt-2 pb-4.5">
        <Counters
          counters={[
            { label: 'Listos para cargar', count: batch.ready },
            { label: 'Preparados', count: batch.prepared, tone: 'ok' },
            { label: 'Para revisar', count: batch.issues, tone: 'warn' },
            { label: 'Ya cargados', count: batch.duplicates },
          ]}
        />
        <ReviewedTotals totals={batch.totals} />
        <FileLinesSummary coverage={batch.coverage} />
        <ActionLine error={batch.error} />
        {children}
      </div>
    </TitledCard>
  )
}

type Props = {
  id: string
  types: VoucherType[]
  onInvoice: (id: string) => void
  renderActions: (batch: ImportBatch) => ReactNode
}

export function ImportDetail({ id, types, onInvoice, renderActions }: Props) {
  const [page, setPage] = useState(1)
  const [opened, setOpened] = useState<number>()
  const detail = useQuery({
    queryKey: ['invoicing', 'import', id, page],
    queryFn: () => invoicingApi.importDetail(id, page),
    placeholderData: keepPreviousData,
    refetchInterval: BATCH_POLL_MS,
    staleTime: 0,
  })

  const renderCustomer = ({ customer, position, newCustomer }: ImportRow) => (
    <TwoLineCell secondLine={joinWithDots(`Fila ${position}`, newCustomer && 'Cliente nuevo')}>
      <CellButton onClick={() => setOpened(position)}>{customer || TO_REVIEW}</CellButton>
    </TwoLineCell>
  )
  const renderSituation = ({ state, invoiceId }: ImportRow) =>
    invoiceId && IMPORT_STATE_LABELS[state] ? (
      <CellButton onClick={() => onInvoice(invoiceId)}>{IMPORT_STATE_LABELS[state]}</CellButton>
    ) : (
      <ImportStatePill state={state} />
    )

  return (
    <DetailState query={detail} loading="Cargando la vista previa…">
      {(batch) => (
        <>
          <ImportSummary batch={batch}>{renderActions(batch)}</ImportSummary>
          <TitledCard title={ROWS_TITLE}>
            <Refreshing active={detail.isPlaceholderData}>
              <VoucherTable
                label={ROWS_TITLE}
                rows={batch.rows}
                rowKey={({ position }) => position}
                renderCustomer={renderCustomer}
                middleColumns={MIDDLE_COLUMNS}
                renderTotal={({ totalCents, currency }) => (currency ? formatAmount(totalCents, currency) : TO_REVIEW)}
                renderSituation={renderSituation}
                empty="No encontramos comprobantes en este archivo."
              />
            </Refreshing>
            <CardPager page={page} pages={batch.pages} onPage={setPage} />
          </TitledCard>
          {opened !== undefined && (
            <ErrorBoundary key={opened}>
              <ImportRowCard batchId={id} position={opened} types={types} onClose={() => setOpened(undefined)} />
            </ErrorBoundary>
          )}
        </>
      )}
    </DetailState>
  )
}
