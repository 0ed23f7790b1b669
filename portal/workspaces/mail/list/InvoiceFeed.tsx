import { useQuery } from '@tanstack/react-query'
import { memo } from 'react'
import { Link } from 'react-router'
import { createSearchMatcher, joinWithDots } from '#base/text.ts'
import type { InvoiceFeedEntry } from '#core/api/outgoingMailRecords.ts'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatDateTime } from '#locale/formatDates.ts'
import { feedQuery } from '../queries.ts'

const INVOICE_MAIL_STATE_LABELS = new Map([
  ['queued', 'Esperando envío'],
  ['preparing', 'Preparando PDF'],
  ['processing', 'Enviando'],
  ['sent', 'Enviado'],
  ['failed', 'Requiere revisión'],
  ['review', 'Comprobar en Enviados'],
  ['retry', 'Reintentando'],
  ['cancelled', 'Detenido'],
])

const FEED_DELIVERY_STATUS_LABELS = new Map([
  ['delivered', 'Entregado'],
  ['bounced', 'Rebotado'],
  ['complained', 'Spam'],
])

function mailStateTone({ state, deliveryStatus }: InvoiceFeedEntry): PillTone {
  if (state === 'failed' || state === 'review') return 'warn'
  if (state !== 'sent') return 'neutral'
  // The mail was sent, but did not reach the inbox of the customer.
  return deliveryStatus === 'bounced' || deliveryStatus === 'complained' ? 'warn' : 'ok'
}

export const FeedRow = memo(function FeedRow({ entry }: { entry: InvoiceFeedEntry }) {
  const { state, deliveryStatus, to, cc, error } = entry
  return (
    <li className="flex @2xl:flex-row flex-col gap-x-6 gap-y-1 px-4.5 py-2.5">
      <div className="wrap-anywhere min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-x-2.5 gap-y-1">
          <span className="font-semibold text-compact">
            {joinWithDots(`${entry.voucherLabel} ${entry.voucherNumber}`, entry.customerName)}
          </span>
          <Pill tone={mailStateTone(entry)}>
            {joinWithDots(
              INVOICE_MAIL_STATE_LABELS.get(state) ?? state,
              deliveryStatus && (FEED_DELIVERY_STATUS_LABELS.get(deliveryStatus) ?? deliveryStatus),
            )}
          </Pill>
        </p>
        <p className="text-muted text-note">
          {joinWithDots(`Para: ${to || 'Destinatario confirmado'}`, cc?.length && `CC: ${cc.join(', ')}`)}
        </p>
        {error && <p className="text-note text-warn">{error}</p>}
      </div>
      <div className="flex shrink-0 items-center justify-between gap-6 text-note">
        <span className="figures text-muted">{formatDateTime(entry.sentAt ?? entry.createdAt)}</span>
        <Link
          to={`/facturacion?tab=invoices&invoice=${encodeURIComponent(entry.invoiceId)}`}
          className="touch-target font-semibold text-accent hover:underline"
        >
          Ver comprobante
        </Link>
      </div>
    </li>
  )
})

/** The mails in which the invoicing page has sent vouchers to customers. */
export function InvoiceFeed({ search }: { search: string }) {
  const query = useQuery(feedQuery)
  const matchesSearch = createSearchMatcher(search)
  const entries = (query.data ?? []).filter(({ customerName, to, voucherLabel, voucherNumber }) =>
    matchesSearch(customerName, to, voucherLabel, voucherNumber),
  )
  return (
    <ScreenState
      query={query}
      keepsData
      loading={<TableSkeleton rows={5} cols={2} className="rounded-none border-0" />}
      retryLabel="Volver a intentar"
      isEmpty={() => entries.length === 0}
      empty={
        search
          ? 'No encontramos envíos de facturación para esa búsqueda.'
          : 'Todavía no hay envíos de comprobantes registrados.'
      }
    >
      {() => (
        <ul className="divide-y">
          {entries.map((entry) => (
            <FeedRow key={entry.id} entry={entry} />
          ))}
        </ul>
      )}
    </ScreenState>
  )
}
