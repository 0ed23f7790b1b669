import { skipToken, useQuery } from '@tanstack/react-query'
import type { ApiEvent } from '#core/api/invoicing/connectionRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { ArrowPathIcon } from '#locale/brivokUiIcons.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { PlainList, PlainListItem } from '../../shared/page/PlainList.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { InvoiceLink } from '../parts/InvoiceLink.tsx'
import { apiEventStateLabel } from './apiEventStateLabel.ts'

const POLL_MS = 5000

/** `onRetry` checks a document again. Undefined if the user may not do that. */
type RetryProps = { busy: boolean; onRetry?: (reference: string) => unknown }

function ReceivedDocument({ event, busy, onRetry }: RetryProps & { event: ApiEvent }) {
  const { reference, state, invoiceId, receivedAt, error } = event
  return (
    <PlainListItem
      detail={
        <>
          {apiEventStateLabel(event)} · {formatDateTime(receivedAt)}
          {error && <span className="block text-bad">{error}</span>}
        </>
      }
      end={
        <>
          {invoiceId && <InvoiceLink id={invoiceId} />}
          {state === 'review' && onRetry && (
            <ActionButton size="sm" disabled={busy} onClick={() => onRetry(reference)}>
              <ArrowPathIcon />
              Revisar otra vez
            </ActionButton>
          )}
        </>
      }
    >
      {reference}
    </PlainListItem>
  )
}

export function ReceivedDocuments({ connectionId, ...retryProps }: RetryProps & { connectionId?: string }) {
  const events = useQuery({
    queryKey: ['invoicing', 'api-events', connectionId],
    queryFn: connectionId ? () => invoicingApi.apiEvents(connectionId) : skipToken,
    refetchInterval: POLL_MS,
  })
  return (
    <TitledCard title="Documentos recibidos">
      {connectionId ? (
        <ScreenState
          query={events}
          keepsData
          loading={<EmptyState>Cargando documentos…</EmptyState>}
          retryLabel="Volver a cargar los documentos"
          empty="Todavía no recibimos documentos de este sistema."
        >
          {(rows) => (
            <PlainList>
              {rows.map((event) => (
                <ReceivedDocument key={event.reference} event={event} {...retryProps} />
              ))}
            </PlainList>
          )}
        </ScreenState>
      ) : (
        <EmptyState>Elegí un sistema para ver sus documentos.</EmptyState>
      )}
    </TitledCard>
  )
}
