import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { BATCH_POLL_MS, formatVoucherCount } from '../bulk/labels.ts'
import { RecordList, RecordListItem } from '../bulk/RecordList.tsx'
import { ActionOutcome } from '../parts/ActionOutcome.tsx'
import { ListAndDetail, useIsWideWindow } from '../parts/ListAndDetail.tsx'
import { useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { useSelectedRecord } from '../parts/useSelectedRecord.ts'
import { CycleDetail } from './CycleDetail.tsx'
import { CycleForm } from './CycleForm.tsx'
import { CYCLE_STATE_LABELS } from './cycleStates.tsx'

const FAILURE = 'No pudimos completar el paso.'

function CycleList({ chosenId, onChoose }: { chosenId?: string; onChoose: (id: string) => void }) {
  const cycles = useQuery({
    queryKey: ['invoicing', 'cycles'],
    queryFn: invoicingApi.cycles,
    refetchInterval: BATCH_POLL_MS,
  })
  return (
    <TitledCard title="Tus ciclos">
      <ScreenState
        query={cycles}
        keepsData
        loading={<EmptyState>Cargando ciclos…</EmptyState>}
        retryLabel="Volver a cargar"
        empty="Todavía no preparaste un ciclo."
      >
        {(rows) => (
          <RecordList>
            {rows.map(({ id, name, issuer, state, dualControl, total }) => (
              <RecordListItem
                key={id}
                chosen={id === chosenId}
                onClick={() => onChoose(id)}
                secondLine={
                  <>
                    <span>{joinWithDots(issuer, CYCLE_STATE_LABELS[state], dualControl && 'Doble control')}</span>
                    <span>{formatVoucherCount(total)}</span>
                  </>
                }
              >
                {name}
              </RecordListItem>
            ))}
          </RecordList>
        )}
      </ScreenState>
    </TitledCard>
  )
}

export function BillingCycles({ setup, onInvoice }: { setup: InvoicingSetup; onInvoice: (id: string) => void }) {
  const runner = useInvoicingAction(FAILURE)
  const choice = useSelectedRecord()
  const sideBySide = useIsWideWindow(1024)
  // Hide the error of the previous cycle.
  function choose(id: string) {
    runner.dismiss()
    choice.choose(id)
  }
  return (
    <>
      {setup.canEdit && (
        <CycleForm issuers={setup.issuers} runner={runner} isMainAction={!choice.id} onCreated={choice.choose} />
      )}
      <ActionOutcome {...runner} />
      <ListAndDetail
        choice={choice}
        busy={runner.busy}
        sideBySide={sideBySide}
        listWidth={280}
        placeholder="Elegí un ciclo para revisar sus comprobantes y seguir el avance."
        list={<CycleList chosenId={choice.id} onChoose={choose} />}
      >
        {(id) => <CycleDetail id={id} setup={setup} runner={runner} onInvoice={onInvoice} />}
      </ListAndDetail>
    </>
  )
}
