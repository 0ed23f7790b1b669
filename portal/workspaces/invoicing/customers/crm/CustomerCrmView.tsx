import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useFocusAfterViewChange } from '#base/lostFocus.ts'
import { joinWithDots } from '#base/text.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CrmDeal, CustomerTimelineEntry } from '#core/api/crm.ts'
import { errorMessage } from '#core/api/errors.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { EmptyState, FailedState, STANDALONE_CARD } from '#kit/loading/ScreenState.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import { CRM_KEYS, stageOf } from '../../../shared/crm.ts'
import { FormPanel } from '../../../shared/forms/FormPanel.tsx'
import type { FormSwitch } from '../../../shared/page/useOpenTabAndForm.ts'
import { pluralize } from '../../../shared/pluralize.ts'
import { ActionOutcome } from '../../parts/ActionOutcome.tsx'
import { FetchError } from '../../parts/FetchError.tsx'
import { WorkspaceCard } from '../../parts/WorkspaceCard.tsx'
import { NewActivityForm, NewDealForm } from './CrmForms.tsx'
import { Timeline } from './Timeline.tsx'

const LOAD_ERROR = 'No pudimos cargar el seguimiento CRM.'

type FormName = 'activity' | 'deal'

function DealCard({ deal }: { deal: CrmDeal }) {
  const { label, tone } = stageOf(deal.stage)
  return (
    <li className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1 rounded-control border px-3.5 py-2.5">
      <div className="flex w-full items-start justify-between gap-3">
        <span className="font-semibold">{deal.title}</span>
        <Pill tone={tone}>{`${label} · ${deal.probability}%`}</Pill>
      </div>
      <span className="figures whitespace-nowrap">{formatCents(deal.amountCents, deal.currency, '$ 0')}</span>
      <span className="text-muted text-note">
        {deal.expectedClose ? `Cierre: ${formatDate(deal.expectedClose)}` : deal.owner || MISSING}
      </span>
    </li>
  )
}

function FormButton({ form: { open, toggle }, label }: { form: FormSwitch; label: string }) {
  const button = useFocusAfterViewChange<HTMLButtonElement>(open)
  return (
    <ActionButton ref={button} variant={open ? 'secondary' : 'outline'} aria-expanded={open} onClick={toggle}>
      <PlusIcon />
      {label}
    </ActionButton>
  )
}

type Props = { customerId: string; customerName: string; onInvoice: (id: string) => void }

export function CustomerCrmView({ customerId, customerName, onInvoice }: Props) {
  const record = useQuery({
    queryKey: ['crm', 'customer360', customerId],
    queryFn: ({ signal }) => apiClient.crmCustomer360(customerId, signal),
    // Always refetch this record: its timeline also contains invoices, and saving an invoice does not invalidate this
    // query.
    staleTime: 0,
  })
  const action = useAction()
  const [open, setOpen] = useState<FormName>()

  if (record.isPending) return <EmptyState className={STANDALONE_CARD}>Cargando vista 360°…</EmptyState>
  if (!record.data)
    return (
      <FailedState
        message={errorMessage(record.error, LOAD_ERROR)}
        onRetry={record.refetch}
        className={STANDALONE_CARD}
      />
    )

  const { summary, canEdit, deals, timeline } = record.data
  const runWrite = (send: () => Promise<unknown>, fallback: string) =>
    action.run(send, { name: fallback, fallback, refresh: CRM_KEYS })
  const toggleDone = ({ refId, done }: CustomerTimelineEntry) =>
    runWrite(() => apiClient.crmUpdateActivity(refId, { done: !done }), 'No pudimos actualizar la tarea.')
  const close = () => setOpen(undefined)
  const formSwitchFor = (name: FormName): FormSwitch => ({
    open: canEdit && open === name,
    toggle: () => setOpen(open === name ? undefined : name),
    close,
  })
  const [activityForm, dealForm] = [formSwitchFor('activity'), formSwitchFor('deal')]
  const formProps = { customerId, runWrite, busy: action.busy, onInvalid: action.showError, onClose: close }

  return (
    <>
      <FetchError query={record} lead={LOAD_ERROR} />
      <ActionOutcome {...action} />
      <WorkspaceCard
        title="Oportunidades comerciales"
        description={joinWithDots(
          pluralize(summary.openDeals, 'abierta', 'abiertas'),
          pluralize(summary.wonDeals, 'ganada', 'ganadas'),
          pluralize(summary.pendingTasks, 'tarea pendiente', 'tareas pendientes'),
        )}
        action={
          canEdit && (
            <div className="flex flex-wrap gap-2 print:hidden">
              <FormButton form={activityForm} label="Nota / tarea" />
              <FormButton form={dealForm} label="Nueva oportunidad" />
            </div>
          )
        }
      >
        <FormPanel form={dealForm}>
          <NewDealForm {...formProps} customerName={customerName} />
        </FormPanel>
        <FormPanel form={activityForm}>
          <NewActivityForm {...formProps} />
        </FormPanel>
        {deals.length ? (
          <ul className="grid @xl:grid-cols-2 grid-cols-1 gap-2">
            {deals.map((deal) => (
              <DealCard key={deal.id} deal={deal} />
            ))}
          </ul>
        ) : (
          <EmptyState className="min-h-0">Todavía no hay oportunidades vinculadas a este cliente.</EmptyState>
        )}
      </WorkspaceCard>
      <Timeline
        entries={timeline}
        busy={action.busy}
        onToggle={canEdit ? toggleDone : undefined}
        onInvoice={onInvoice}
      />
    </>
  )
}
