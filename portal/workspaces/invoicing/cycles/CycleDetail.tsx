import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { BillingCycle, CycleExample } from '#core/api/invoicing/batchRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { Pager } from '#kit/lists/Pager.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { Refreshing } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { DetailState } from '../bulk/DetailState.tsx'
import { BATCH_POLL_MS } from '../bulk/labels.ts'
import { CellButton, VoucherTable } from '../bulk/VoucherTable.tsx'
import { formatAmount, formatCount } from '../invoice/amounts.ts'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'
import { CycleActions } from './CycleActions.tsx'
import { ClosingReportCard, PreIssueCheckCard } from './CycleReports.tsx'
import { CycleSummary } from './CycleSummary.tsx'
import { CycleStatePill } from './cycleStates.tsx'

const EXAMPLES = {
  title: 'Ejemplos del ciclo',
  switchLabel: 'Ver pendientes',
  empty: 'Este ciclo no tiene comprobantes.',
}
const EXCEPTIONS = {
  title: 'Comprobantes para revisar',
  switchLabel: 'Ver ejemplos',
  empty: 'No hay nada para revisar.',
}
const MIDDLE_COLUMNS = { Fecha: ({ date }: CycleExample) => formatDate(date) }

const CycleIssues = ({ issues }: Pick<BillingCycle, 'issues'>) => (
  <TitledCard title="Lo que necesita atención">
    <ul className="divide-y px-4.5 pb-2 text-compact">
      {issues.map(({ message, count }) => (
        <li key={message} className="wrap-anywhere flex items-center justify-between gap-4 py-2">
          {message}
          <Pill tone="warn">{formatCount(count)}</Pill>
        </li>
      ))}
    </ul>
  </TitledCard>
)

type Props = { id: string; setup: InvoicingSetup; runner: InvoicingAction; onInvoice: (id: string) => void }

export function CycleDetail({ id, setup, runner, onInvoice }: Props) {
  const [exceptions, setExceptions] = useState(false)
  const [page, setPage] = useState(1)
  const [showsCheck, setShowsCheck] = useState(false)
  const [showsClosingReport, setShowsClosingReport] = useState(false)
  const detail = useQuery({
    queryKey: ['invoicing', 'cycle', id, exceptions, page],
    // Store `exceptions` with the data. While other rows are loading, the title must still describe the previous rows.
    queryFn: async () => ({ cycle: await invoicingApi.cycle(id, exceptions, page), exceptions }),
    placeholderData: keepPreviousData,
    refetchInterval: BATCH_POLL_MS,
    staleTime: 0,
    // Do not cache the pages. They also contain the cycle's counters, which would be outdated when the user returns to
    // a page.
    gcTime: 0,
  })

  return (
    <DetailState query={detail} loading="Cargando el ciclo…">
      {({ cycle, exceptions: showsExceptions }) => {
        const { title, switchLabel, empty } = showsExceptions ? EXCEPTIONS : EXAMPLES
        function switchView() {
          setExceptions(!showsExceptions)
          setPage(1)
        }
        return (
          <>
            <CycleSummary cycle={cycle}>
              <CycleActions cycle={cycle} setup={setup} runner={runner}>
                <ActionButton aria-expanded={showsCheck} onClick={() => setShowsCheck(!showsCheck)}>
                  {showsCheck ? 'Ocultar control previo' : 'Control previo (anomalías)'}
                </ActionButton>
                <ActionButton
                  aria-expanded={showsClosingReport}
                  onClick={() => setShowsClosingReport(!showsClosingReport)}
                >
                  {showsClosingReport ? 'Ocultar acta' : 'Acta de cierre'}
                </ActionButton>
              </CycleActions>
            </CycleSummary>
            <ErrorBoundary>{showsCheck && <PreIssueCheckCard id={id} />}</ErrorBoundary>
            {/* The key refetches the report when the counters change. Otherwise the report would contradict them
                while the cycle is being issued. */}
            <ErrorBoundary>
              {showsClosingReport && <ClosingReportCard key={Object.values(cycle.counts).join()} id={id} />}
            </ErrorBoundary>
            {cycle.issues.length > 0 && <CycleIssues issues={cycle.issues} />}
            <TitledCard
              title={title}
              action={
                <ActionButton onClick={switchView} className="print:hidden">
                  {switchLabel}
                </ActionButton>
              }
            >
              <Refreshing active={detail.isPlaceholderData}>
                <VoucherTable
                  label={title}
                  rows={cycle.examples}
                  rowKey={(example) => example.id}
                  renderCustomer={(example) => (
                    <CellButton onClick={() => onInvoice(example.id)}>{example.customer}</CellButton>
                  )}
                  middleColumns={MIDDLE_COLUMNS}
                  renderTotal={({ totalCents, currency }) => formatAmount(totalCents, currency)}
                  renderSituation={({ state }) => <CycleStatePill state={state} />}
                  empty={empty}
                />
              </Refreshing>
              {(cycle.examples.length > 0 || cycle.examplesPage > 1) && (
                <div className="flex flex-wrap items-center justify-between gap-2 border-t px-4.5 py-2.5">
                  <p className="text-caption text-muted">Podés abrir cada comprobante para revisar su detalle.</p>
                  <Pager page={cycle.examplesPage} pages={cycle.examplePages} onPage={setPage} />
                </div>
              )}
            </TitledCard>
          </>
        )
      }}
    </DetailState>
  )
}
