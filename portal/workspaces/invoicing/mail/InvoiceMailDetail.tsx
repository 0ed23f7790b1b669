import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { rejectIfMissing } from '#core/api/invoicing/call.ts'
import type { Invoice, InvoiceMailState, MailDelivery, MailRecipient } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextArea } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { isIssuedInProduction } from '../invoice/states.ts'
import { ActionOutcome } from '../parts/ActionOutcome.tsx'
import { FetchError } from '../parts/FetchError.tsx'
import { Hint } from '../parts/Hint.tsx'
import { type InvoicingAction, useInvoicingAction } from '../parts/useInvoicingAction.ts'
import { MAX_MESSAGE_LENGTH, MailCard } from './MailCard.tsx'
import { MailDeliveryList } from './MailDeliveryList.tsx'
import { RecipientForm } from './RecipientForm.tsx'

const POLL_MS = 5000

const recipientKey = ({ to, cc }: MailRecipient) => [to, ...(cc ?? [])].join()

/** Whether the list contains a delivery to this recipient, whatever its state. */
const hasDeliveryTo = (recipient: MailRecipient, deliveries: MailDelivery[]) =>
  deliveries.some((delivery) => recipientKey(delivery) === recipientKey(recipient))

type SendProps = {
  id: string
  design?: string
  mail: InvoiceMailState
  action: InvoicingAction
  hasFetchFailed: boolean
  /**
   * Whether another recipient was typed but not confirmed. Sending is disabled then, because the user would expect the
   * invoice to go there.
   */
  hasUnconfirmedRecipient: boolean
  onSend: () => void
}

/**
 * Sends the invoice by mail, but only once to each recipient. A failed delivery is retried in the list below this form.
 */
function SendInvoiceForm({ id, design, mail, action, hasFetchFailed, hasUnconfirmedRecipient, onSend }: SendProps) {
  const { recipient, items } = mail
  const draft = useDraft({ note: '' }, { name: `mensaje:${id}` })
  const canSend = recipient && !hasUnconfirmedRecipient && !hasFetchFailed && !hasDeliveryTo(recipient, items)

  async function send() {
    if (!recipient) return
    const { to, cc } = recipient
    const agreed = await confirmDialog({
      title: 'Enviar comprobante',
      message: `Vamos a enviar el PDF a ${to}${cc?.length ? `, con copia a ${cc.join(', ')}` : ''}. Usaremos el diseño que elegiste para la vista previa.`,
      confirm: 'Enviar por correo',
    })
    if (!agreed) return
    const wasApplied = () =>
      rejectIfMissing(invoicingApi.deliveries(id).then((newest) => hasDeliveryTo(recipient, newest.items)))
    const post = async () => {
      await invoicingApi.send(id, { confirmed: true, designId: design || null, ...draft.values }, wasApplied)
      draft.restart({})
    }
    onSend()
    await action.run(post, { name: 'send' })
  }

  return (
    <div className="grid grid-cols-1 gap-3 border-t pt-3.5">
      <Field label="Mensaje (opcional)">
        <TextArea rows={2} maxLength={MAX_MESSAGE_LENGTH} {...draft.field('note')} />
      </Field>
      <Button variant="dark" disabled={action.busy || !canSend} onClick={send}>
        Enviar PDF por correo
      </Button>
    </div>
  )
}

type Props = { invoice: Invoice; setup: InvoicingSetup; design?: string; embedded?: boolean }

export function InvoiceMailDetail({ invoice, setup, design, embedded = false }: Props) {
  const { id } = invoice
  const action = useInvoicingAction()
  const panel = useRef<HTMLDivElement>(null)
  // After a successful send, the button stays disabled, so the focus must move to the panel.
  useRestoreFocusAfterBusy(action.busy, panel)
  const query = useQuery({
    queryKey: ['invoicing', 'deliveries', id],
    queryFn: () => invoicingApi.deliveries(id),
    staleTime: 0,
    refetchInterval: POLL_MS,
  })
  const mail = query.data
  const [earlier, setEarlier] = useState<MailDelivery[]>()
  const maySend = setup.canSend && setup.canExport && isIssuedInProduction(invoice)

  const content = (
    <div ref={panel} tabIndex={-1} className="wrap-anywhere grid grid-cols-1 gap-3.5 outline-none">
      {query.isPending && <Hint role="status">Cargando envíos…</Hint>}
      {mail && setup.canSend && (
        <RecipientForm invoice={invoice} mail={mail} action={action}>
          {(hasUnconfirmedRecipient) =>
            maySend && (
              <SendInvoiceForm
                id={id}
                design={design}
                mail={mail}
                action={action}
                hasFetchFailed={query.isError}
                hasUnconfirmedRecipient={hasUnconfirmedRecipient}
                onSend={() => setEarlier(mail.items)}
              />
            )
          }
        </RecipientForm>
      )}
      {mail?.recipient && !setup.canSend && <p>Destinatario: {mail.recipient.to}</p>}
      {mail && (
        <MailDeliveryList id={id} deliveries={mail.items} earlier={earlier} action={maySend ? action : undefined} />
      )}
      {action.error ? <ActionOutcome {...action} /> : <FetchError query={query} />}
    </div>
  )
  return embedded ? content : <MailCard title="Correo del comprobante">{content}</MailCard>
}
