import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { type ReactNode, useState } from 'react'
import { capitalize, joinWithDots } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { RecurringContract } from '#core/api/invoicing/recurringRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { EmptyState, Refreshing } from '#kit/loading/ScreenState.tsx'
import { formatDate, formatDateTime } from '#locale/formatDates.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { ApprovedConcepts } from '../bulk/ApprovedConcepts.tsx'
import { DetailState } from '../bulk/DetailState.tsx'
import { CONTRACT_FREQUENCIES, issuerModeLabel } from '../bulk/labels.ts'
import { CardPager, RecordList, RecordListItem } from '../bulk/RecordList.tsx'
import { formatAmount } from '../invoice/amounts.ts'
import { CONTRACT_POLL_MS } from './ContractList.tsx'
import { ContractStatePill } from './ContractStatePill.tsx'
import { CONTRACT_DOCUMENT_LABELS, formatContractPeriod } from './contractLabels.ts'

function ContractTermsCard({ contract, children }: { contract: RecurringContract; children: ReactNode }) {
  const { name, customer, reference, state, frequency, autoEmit, nextDate, issuer, mode, notes } = contract
  return (
    <TitledCard
      title={name}
      description={joinWithDots(customer, reference)}
      action={<ContractStatePill state={state} />}
    >
      <div className="wrap-anywhere grid grid-cols-1 gap-4 px-4.5 pt-2 pb-4.5">
        <div className="grid @lg:grid-cols-2 items-center gap-x-6 gap-y-3">
          <div>
            <p className="text-caption text-muted">Importe por período</p>
            <p className="figures text-figure">{formatAmount(contract.totalCents, contract.currency)}</p>
            <p className="text-muted text-note">
              {joinWithDots(CONTRACT_FREQUENCIES[frequency], autoEmit ? 'Emisión autorizada' : 'Prepara borradores')}
            </p>
          </div>
          <div className="grid gap-1 text-compact text-muted">
            <p>{formatContractPeriod(contract, ' · Sin fecha de cierre')}</p>
            <p className="font-semibold text-ink">
              {state === 'active' ? 'Próxima factura' : 'Fecha prevista'}: {formatDate(nextDate)}
            </p>
            <p>{joinWithDots(issuer, capitalize(issuerModeLabel(mode)))}</p>
          </div>
        </div>
        <ApprovedConcepts invoice={contract.template} />
        {notes && <p className="whitespace-pre-line text-compact text-muted">{notes}</p>}
        <ActionLine error={contract.error} />
        {children}
      </div>
    </TitledCard>
  )
}

const ContractHistory = ({ history }: Pick<RecurringContract, 'history'>) => (
  <TitledCard title="Historial del contrato">
    <ol className="wrap-anywhere grid gap-3 px-4.5 pt-2 pb-4.5">
      {[...history.entries()].map(([index, { action, actor, at }]) => (
        <li key={index}>
          {action}
          <p className="text-caption text-muted">{joinWithDots(actor, formatDateTime(at))}</p>
        </li>
      ))}
    </ol>
  </TitledCard>
)

type Props = { id: string; onInvoice: (id: string) => void; renderActions: (contract: RecurringContract) => ReactNode }

export function ContractDetail({ id, onInvoice, renderActions }: Props) {
  const [page, setPage] = useState(1)
  const detail = useQuery({
    queryKey: ['invoicing', 'contract', id, page],
    queryFn: () => invoicingApi.contract(id, page),
    placeholderData: keepPreviousData,
    refetchInterval: CONTRACT_POLL_MS,
  })
  return (
    <DetailState query={detail} loading="Cargando el contrato…">
      {(contract) => (
        <>
          <ContractTermsCard contract={contract}>{renderActions(contract)}</ContractTermsCard>
          <div className="grid @2xl:grid-cols-[3fr_2fr] grid-cols-1 items-start gap-3.5">
            <TitledCard title="Comprobantes del abono">
              <Refreshing active={detail.isPlaceholderData}>
                {contract.documents.length ? (
                  <RecordList>
                    {contract.documents.map(({ invoiceId, date, state, totalCents, currency }) => (
                      <RecordListItem
                        key={invoiceId}
                        end={formatAmount(totalCents, currency)}
                        onClick={() => onInvoice(invoiceId)}
                      >
                        {joinWithDots(formatDate(date), CONTRACT_DOCUMENT_LABELS[state])}
                      </RecordListItem>
                    ))}
                  </RecordList>
                ) : (
                  <EmptyState>Los comprobantes aparecerán cuando llegue la fecha del abono.</EmptyState>
                )}
              </Refreshing>
              {contract.documentPages > 1 && <CardPager page={page} pages={contract.documentPages} onPage={setPage} />}
            </TitledCard>
            <ContractHistory history={contract.history} />
          </div>
        </>
      )}
    </DetailState>
  )
}
