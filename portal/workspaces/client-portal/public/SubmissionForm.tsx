import type { FormEvent } from 'react'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { useWrites } from '../../shared/page/useWrites.ts'
import { clientPortalApi } from '../clientPortalApi.ts'
import { SUBMISSION_KIND_LABELS } from '../labels.ts'
import type { CounterpartyType, NewSubmission } from '../records.ts'
import { PUBLIC_PORTAL_KEYS } from './queries.ts'

type Draft = Omit<NewSubmission, 'montoCentavos'> & { amount: TypedAmount }

const BLANK: Draft = {
  tipoEnvio: 'aviso_pago',
  moneda: 'ARS',
  amount: null,
  medio: 'Transferencia bancaria',
  referencia: '',
}
const RESEND_ADVICE = 'Quizás tu aviso ya llegó. Fijate si está en «Tus últimos avisos» antes de enviarlo de nuevo.'
const SUCCESS_MESSAGE = 'Recibimos tu aviso. El equipo de administración lo revisará a la brevedad.'

export function SubmissionForm({ token, tipo }: { token: string; tipo: CounterpartyType }) {
  const writes = useWrites(PUBLIC_PORTAL_KEYS)
  const { values, field, choice, restart } = useDraft(BLANK, { busy: writes.busy })
  const { error, notice, busy } = writes

  function submit(event: FormEvent) {
    event.preventDefault()
    const { amount, ...rest } = values
    if (typeof amount !== 'number') return
    // Suppliers do not pay the company, so what they report is their own invoice.
    const tipoEnvio = tipo === 'proveedor' && rest.tipoEnvio === 'aviso_pago' ? 'comprobante' : rest.tipoEnvio
    const send = async () => {
      await clientPortalApi.enviarPublico(token, { ...rest, tipoEnvio, montoCentavos: amount })
      restart({ amount: null, referencia: '' })
    }
    void writes.run('notice', send, SUCCESS_MESSAGE, undefined, { advice: RESEND_ADVICE })
  }

  return (
    // Use 16 pixels on phones. With smaller text, some phones zoom in when the user taps a field.
    <form
      onSubmit={submit}
      className="grid grid-cols-6 gap-3 px-4.5 pt-2 pb-4.5 print:hidden max-sm:[&_:is(input,[role=combobox])]:text-[16px]"
    >
      <Field label="Tipo de aviso" className="col-span-full sm:col-span-3">
        <Select {...choice('tipoEnvio')}>{renderOptions(SUBMISSION_KIND_LABELS)}</Select>
      </Field>
      <Field label="Moneda" className="col-span-2 sm:col-span-1">
        <Select {...choice('moneda')}>
          <option value="ARS">ARS</option>
          <option value="USD">USD</option>
        </Select>
      </Field>
      <Field label="Importe" className="col-span-4 sm:col-span-2">
        <AmountInput {...field('amount')} currency={values.moneda} required placeholder="Importe *" />
      </Field>
      <Field label="Medio" className="col-span-full sm:col-span-3">
        <TextInput {...field('medio')} placeholder="Medio (ej. Transferencia)" />
      </Field>
      <Field label="Referencia" className="col-span-full sm:col-span-3">
        <TextInput {...field('referencia')} placeholder="N.º de comprobante o referencia" />
      </Field>
      <WriteButton
        type="submit"
        writes={writes}
        name="notice"
        busyLabel="Enviando…"
        variant="dark"
        className="col-span-full mt-1 h-11 px-5 sm:justify-self-start"
      >
        Enviar aviso
      </WriteButton>
      <ActionLine busy={busy} notice={notice} error={error} className="col-span-full" />
    </form>
  )
}
