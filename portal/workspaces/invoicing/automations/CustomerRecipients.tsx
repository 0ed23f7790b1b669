import { useQuery } from '@tanstack/react-query'
import { type RefObject, useImperativeHandle, useRef, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Customer, InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Field, LABEL_CLASS } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import type { ConfirmLeaving } from '#kit/fields/useLeaveCheck.ts'
import { CustomersIcon } from '#locale/brivokUiIcons.ts'
import { CustomerPicker } from '../../shared/CustomerPicker.tsx'
import { FetchError } from '../parts/FetchError.tsx'
import { ButtonRow, Form } from '../parts/Form.tsx'
import { Hint } from '../parts/Hint.tsx'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'

type Props = { customer: Customer; setup: InvoicingSetup; leaveFormRef: RefObject<ConfirmLeaving | null> }

function CustomerRecipientForm({ customer, setup, leaveFormRef }: Props) {
  const action = useAction()
  const queryKey = ['invoicing', 'customer-recipient', customer.id] as const
  const recipient = useQuery({ queryKey, queryFn: () => invoicingApi.customerRecipient(customer.id) })
  const authorized = recipient.data?.to ? recipient.data : undefined
  // The setup contains only some of the customers, so this one may be missing there.
  const suggested = customer.email || setup.customers.find(({ id }) => id === customer.id)?.email
  const draft = useDraft({ to: authorized?.to ?? suggested ?? '' }, { name: `destinatario-cliente:${customer.id}` })
  const { to } = draft.values
  useImperativeHandle(leaveFormRef, () => draft.leave.ask)

  async function authorizeRecipient() {
    const agreed = await confirmDialog({
      title: 'Autorizar destinatario',
      message: `Enviaremos los próximos comprobantes de ${customer.name} a ${to}.`,
      confirm: 'Autorizar correo',
    })
    if (!agreed) return
    await action.run(() => invoicingApi.saveCustomerRecipient(customer.id, { to, confirmed: true }), {
      fallback: 'No pudimos guardar el destinatario.',
      refresh: ['invoicing'],
    })
  }

  return (
    <Form label="Destinatario del cliente" onSubmit={authorizeRecipient}>
      <Field
        label="Correo para los comprobantes"
        required
        hint={
          authorized &&
          joinWithDots(
            `Correo autorizado: ${authorized.to}`,
            authorized.cc?.[0] && `Copias: ${authorized.cc.join(', ')}`,
          )
        }
      >
        <TextInput type="email" disabled={!recipient.isSuccess} {...draft.field('to')} />
      </Field>
      <ButtonRow>
        <Button type="submit" disabled={action.busy || !recipient.isSuccess}>
          {authorized ? 'Actualizar destinatario' : 'Autorizar destinatario'}
        </Button>
      </ButtonRow>
      {action.error ? <ActionLine {...action} /> : <FetchError query={recipient} />}
    </Form>
  )
}

export function CustomerRecipients({ setup }: { setup: InvoicingSetup }) {
  const [customer, setCustomer] = useState<Customer | null>(null)
  const leaveFormRef = useRef<ConfirmLeaving>(null)
  const choose = (next: Customer | null) =>
    leaveFormRef.current ? leaveFormRef.current(() => setCustomer(next)) : setCustomer(next)
  return (
    <WorkspaceCard
      title="Destinatarios de tus facturas"
      icon={CustomersIcon}
      description="Autorizá el correo de cada cliente antes de recibir su primera venta."
    >
      <div className="grid @2xl:grid-cols-2 grid-cols-1 items-start gap-x-6">
        <fieldset className="min-w-0">
          <legend className={`${LABEL_CLASS} pt-1 pb-1.5`}>Cliente</legend>
          <CustomerPicker value={customer} onChange={choose} />
        </fieldset>
        {customer ? (
          <CustomerRecipientForm key={customer.id} customer={customer} setup={setup} leaveFormRef={leaveFormRef} />
        ) : (
          <div className="self-center">
            <Hint>Agregá tus clientes en Facturación → Clientes para configurar sus correos.</Hint>
          </div>
        )}
      </div>
    </WorkspaceCard>
  )
}
