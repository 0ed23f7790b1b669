import type { ReactNode } from 'react'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CrmStage } from '#core/api/crm.ts'
import { Button } from '#core/ui/Button.tsx'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ACTIVITY_KINDS, CRM_STAGES } from '../../../shared/crm.ts'
import { CurrencyField } from '../../../shared/forms/LabelSelect.tsx'
import { ButtonRow, FieldGrid, Form } from '../../parts/Form.tsx'

const STAGES = CRM_STAGES.filter(({ id }) => id !== 'lost').map(({ id, label }) => [id, label] as const)
const KINDS_WITH_NOTE_FIRST = [...ACTIVITY_KINDS].sort(([a], [b]) => Number(b === 'note') - Number(a === 'note'))
const DEAL_ERROR = 'No pudimos crear la oportunidad.'
const ACTIVITY_ERROR = 'No pudimos guardar la actividad.'

type Props = {
  customerId: string
  busy: boolean
  runWrite: (send: () => Promise<unknown>, fallback: string) => unknown
  onInvalid: (reason: string) => void
  onClose: () => void
}

type CrmFormProps = Pick<Props, 'busy' | 'onClose'> & {
  label: string
  saveLabel: string
  onSave: () => unknown
  children: ReactNode
}

function CrmForm({ label, saveLabel, busy, onSave, onClose, children }: CrmFormProps) {
  useRestoreFocusAfterBusy(busy)
  return (
    <div className="border-b pb-4">
      <Form label={label} onSubmit={onSave}>
        <FieldGrid>{children}</FieldGrid>
        <ButtonRow>
          <Button type="submit" variant="dark" disabled={busy}>
            {busy ? 'Guardando…' : saveLabel}
          </Button>
          <Button variant="ghost" onClick={onClose}>
            Cancelar
          </Button>
        </ButtonRow>
      </Form>
    </div>
  )
}

export function NewDealForm({
  customerId,
  customerName,
  runWrite,
  onInvalid,
  ...frame
}: Props & { customerName: string }) {
  const draft = useDraft(
    { title: '', stage: 'lead' as CrmStage, currency: 'ARS', amount: null as TypedAmount },
    { name: `oportunidad:${customerId}`, busy: frame.busy },
  )
  const { stage, currency, amount } = draft.values

  function save() {
    const title = draft.values.title.trim()
    if (!title) return onInvalid('Indicá un título para la oportunidad.')
    if (amount === 'invalid') return
    runWrite(async () => {
      await apiClient.crmCreateDeal({ title, customerId, customerName, stage, amountCents: amount ?? 0, currency })
      draft.restart({ title: '', amount: null })
      frame.onClose()
    }, DEAL_ERROR)
  }

  return (
    <CrmForm {...frame} label="Nueva oportunidad" saveLabel="Crear oportunidad" onSave={save}>
      <Field label="Título">
        <TextInput placeholder="Título de la oportunidad" {...draft.field('title')} />
      </Field>
      <Field label="Etapa">
        <Select {...draft.choice('stage')}>{renderOptions(STAGES)}</Select>
      </Field>
      <CurrencyField {...draft.choice('currency')} />
      <Field label="Importe">
        <AmountInput allowZero currency={currency} placeholder="Importe" {...draft.field('amount')} />
      </Field>
    </CrmForm>
  )
}

export function NewActivityForm({ customerId, runWrite, onInvalid, ...frame }: Props) {
  const draft = useDraft(
    { kind: 'note', title: '', dueDate: '', body: '' },
    { name: `actividad:${customerId}`, busy: frame.busy },
  )
  const { kind, dueDate, body } = draft.values

  function save() {
    const title = draft.values.title.trim()
    if (!title) return onInvalid('Escribí un resumen para la actividad.')
    runWrite(async () => {
      await apiClient.crmCreateActivity({ kind, title, body: body.trim(), customerId, dueDate: dueDate || null })
      draft.restart({ title: '', dueDate: '', body: '' })
      frame.onClose()
    }, ACTIVITY_ERROR)
  }

  return (
    <CrmForm {...frame} label="Nota o tarea" saveLabel="Guardar" onSave={save}>
      <Field label="Tipo">
        <Select {...draft.choice('kind')}>{renderOptions(KINDS_WITH_NOTE_FIRST)}</Select>
      </Field>
      <Field label="Resumen">
        <TextInput placeholder="Resumen (ej. Llamar para confirmar renovación)" {...draft.field('title')} />
      </Field>
      <Field label="Vencimiento">
        <DateInput placeholder="Vencimiento" {...draft.choice('dueDate')} />
      </Field>
      <Field label="Detalle">
        <TextInput placeholder="Detalle opcional…" {...draft.field('body')} />
      </Field>
    </CrmForm>
  )
}
