import { bringIntoView } from '#base/bringIntoView.ts'
import { joinWithDots } from '#base/text.ts'
import type { MailDelivery } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'

const DELIVERY_STATE_LABELS: Record<string, [string, PillTone]> = {
  queued: ['Esperando envío', 'accent'],
  preparing: ['Preparando PDF', 'accent'],
  processing: ['Confirmando envío', 'accent'],
  sent: ['Enviado', 'ok'],
  failed: ['Requiere revisión', 'warn'],
  review: ['Comprobar en Enviados', 'warn'],
  retry: ['Volveremos a intentar', 'accent'],
  cancelled: ['Detenido', 'neutral'],
}

const DELIVERY_STATUS_LABELS: Record<string, string> = {
  delivered: 'Entregado',
  bounced: 'Rebotado',
  complained: 'Marcado como spam',
}

const RETRIED_STATES = ['failed', 'review', 'cancelled']

/**
 * Returns the dialog to confirm before a delivery is repeated. A delivery in `review` may have been sent, so the user
 * must first check the folder of sent mail.
 */
const retryConfirmationDialog = (delivery: MailDelivery) =>
  delivery.state === 'review'
    ? {
        title: 'Comprobar antes de reenviar',
        message: `Revisá Enviados en tu correo. Confirmá solamente si el comprobante NO fue enviado a ${delivery.to}.`,
        confirm: 'Revisé y no se envió',
      }
    : {
        title: 'Reintentar envío',
        message: `Vamos a volver a enviar el PDF a ${delivery.to}.`,
        confirm: 'Reintentar envío',
      }

function StatePill({ state, deliveryStatus = '' }: MailDelivery) {
  const [label, tone] = DELIVERY_STATE_LABELS[state] ?? ['Revisar envío', 'warn']
  const isLost = deliveryStatus === 'bounced' || deliveryStatus === 'complained'
  return (
    <Pill tone={isLost ? 'warn' : tone}>
      {joinWithDots(label, DELIVERY_STATUS_LABELS[deliveryStatus] ?? deliveryStatus)}
    </Pill>
  )
}

type Props = {
  id: string
  deliveries: MailDelivery[]
  /**
   * The deliveries that were listed when the user last sent the invoice. Any other delivery is new, and is scrolled
   * into view.
   */
  earlier?: MailDelivery[]
  /** If undefined, failed deliveries cannot be sent again. */
  action?: InvoicingAction
}

export function MailDeliveryList({ id, deliveries, earlier, action }: Props) {
  const isNew = ({ id }: MailDelivery) => earlier?.every((other) => other.id !== id)
  async function retry(delivery: MailDelivery) {
    const confirmation = { confirmed: true, checkedSent: delivery.state === 'review' } as const
    if (await confirmDialog(retryConfirmationDialog(delivery)))
      await action?.run(() => invoicingApi.retryMail(id, delivery.id, confirmation), { name: `retry ${delivery.id}` })
  }

  return (
    <ul aria-label="Envíos" className="empty:hidden">
      {deliveries.map((delivery) => (
        <li
          key={delivery.id}
          ref={isNew(delivery) ? bringIntoView : undefined}
          className="grid grid-cols-1 gap-1.5 border-t py-3 text-note last:pb-0"
        >
          <div className="flex flex-wrap items-center justify-between gap-x-2 gap-y-1">
            <StatePill {...delivery} />
            <span className="figures text-caption text-muted">
              {formatDateTime(delivery.sentAt || delivery.createdAt)}
            </span>
          </div>
          <p>{joinWithDots(delivery.to, delivery.cc?.length && `Copias: ${delivery.cc.join(', ')}`)}</p>
          {delivery.error && <p className="text-warn">{delivery.error}</p>}
          {action && RETRIED_STATES.includes(delivery.state) && (
            <ActionButton disabled={action.busy} onClick={() => retry(delivery)} className="justify-self-start">
              {delivery.state === 'review' ? 'Ya revisé Enviados' : 'Volver a intentar'}
            </ActionButton>
          )}
        </li>
      ))}
    </ul>
  )
}
