import type { SubmitEvent } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { FormProps } from '../../shared/forms/FormCard.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { purchasesApi } from '../purchasesApi.ts'
import type { PaymentOrder } from '../records.ts'

/** The typed reason. The drawer's parent holds it, so that it is not lost if the user closes the drawer by mistake. */
export type Reason = { value: string; onChange: (text: string) => void }

export function RejectionForm({ order, reason, writes, onSaved }: FormProps & { order: PaymentOrder; reason: Reason }) {
  const name = `rejection ${order.id}`

  async function reject(event: SubmitEvent) {
    event.preventDefault()
    const send = () => purchasesApi.rechazarOrdenPago(order, { motivo: reason.value })
    if (!(await writes.run(name, send, ({ numero }) => `Orden de pago #${numero} rechazada.`))) return
    reason.onChange('')
    onSaved()
  }

  return (
    <form onSubmit={reject} className="flex flex-wrap items-end justify-end gap-2 rounded-control bg-soft p-3">
      <Field label="Motivo del rechazo" className="grow basis-64">
        <TextInput {...reason} autoFocus placeholder="Indicá por qué se rechaza esta orden de pago…" />
      </Field>
      <WriteButton type="submit" variant="danger" writes={writes} name={name} disabled={!reason.value.trim()}>
        Confirmar
      </WriteButton>
    </form>
  )
}
