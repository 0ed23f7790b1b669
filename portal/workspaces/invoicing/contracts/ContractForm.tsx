import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import type { ContractTerms, ContractToSave, RecurringContract } from '#core/api/invoicing/recurringRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextArea } from '#kit/fields/TextInput.tsx'
import { ArrowLeftIcon } from '#locale/brivokUiIcons.ts'
import { businessToday } from '#locale/calendar.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { BaseInvoice } from '../bulk/BaseInvoice.tsx'
import { canBeRepeated } from '../bulk/baseInvoices.ts'
import { CONTRACT_FREQUENCIES } from '../bulk/labels.ts'
import { NameField } from '../bulk/NameField.tsx'
import { useIdempotentDraft } from '../bulk/useIdempotentDraft.ts'
import { CardForm } from '../parts/Form.tsx'
import { contractSaveDialog } from './contractLabels.ts'

const MAX_NOTES_LENGTH = 5000

const LEAVE_MESSAGE = 'Si salís ahora, perdés los cambios de este abono que no guardaste.'

type Props = {
  /** The contract to edit. Undefined for a new one. */
  initial?: RecurringContract
  setup: InvoicingSetup
  customerId?: string
  busy: boolean
  onCancel: () => void
  onSave: (contract: ContractToSave) => void
}

const initialValues = (contract?: RecurringContract): ContractTerms & { base?: Invoice } => ({
  name: contract?.name ?? '',
  reference: contract?.reference ?? '',
  frequency: contract?.frequency ?? 'monthly',
  nextDate: contract?.nextDate ?? businessToday(),
  startDate: contract?.startDate ?? businessToday(),
  endDate: contract?.endDate ?? null,
  notes: contract?.notes ?? '',
  period: contract?.period ?? 'source',
  autoEmit: contract?.autoEmit ?? false,
  base: contract?.template,
})

const includesServices = (invoice?: Invoice) => (invoice?.concept ?? 1) !== 1

export function ContractForm({ initial, setup, customerId, busy, onCancel, onSave }: Props) {
  const draft = useIdempotentDraft(initialValues(initial), {
    name: `abono:${initial?.id ?? customerId ?? ''}`,
    message: LEAVE_MESSAGE,
    busy,
    presets: initial ? [] : ['nextDate', 'startDate'],
  })
  const { field, choice, change, requestKey, leave } = draft
  const { base, ...typed } = draft.values
  const fetchAction = useAction()
  const title = initial ? 'Editar contrato' : 'Nuevo abono'

  async function submit() {
    if (!base) return
    fetchAction.dismiss()
    const terms = { ...typed, endDate: typed.endDate || null }
    if (!(await confirmDialog(contractSaveDialog(terms, base, setup.issuers, 'base' in draft.typed)))) return
    const edited = initial && { id: initial.id, revision: initial.revision }
    onSave({ ...terms, ...edited, invoiceId: base.id, invoiceVersion: base.version, requestKey, confirmed: true })
  }

  const backButton = (
    <ActionButton disabled={busy} onClick={() => leave.ask(onCancel)}>
      <ArrowLeftIcon />
      Volver
    </ActionButton>
  )
  return (
    <TitledCard title={title} action={backButton}>
      <CardForm label={title} onSubmit={submit}>
        <div className="grid @3xl:grid-cols-2 grid-cols-1 gap-x-8 gap-y-5">
          <BaseInvoice
            takesFocus
            base={base}
            parties={{ customer: customerId || initial?.customerId || undefined, issuer: initial?.template.issuerId }}
            canBeBase={(invoice) => canBeRepeated(invoice, setup.types) && !invoice.sourceOrderId}
            fetchAction={fetchAction}
            disabled={busy || fetchAction.busy}
            onChange={(picked) => change({ base: picked, ...(!includesServices(picked) && { period: 'source' }) })}
          />
          <div className="grid @md:grid-cols-2 grid-cols-1 content-start gap-x-4 gap-y-3">
            <NameField label="Nombre del abono" {...field('name')} />
            <NameField label="Referencia del contrato" {...field('reference')} />
            <Field label="Frecuencia">
              <Select {...choice('frequency')}>{renderOptions(CONTRACT_FREQUENCIES)}</Select>
            </Field>
            <Field label="Próxima factura" required>
              <DateInput {...choice('nextDate')} />
            </Field>
            <Field label="Inicio de vigencia" required>
              <DateInput {...choice('startDate')} />
            </Field>
            <Field label="Fin de vigencia · opcional">
              <DateInput {...choice('endDate')} />
            </Field>
            <Field
              label="Período de servicios"
              hint="Los períodos mensuales, trimestrales y anuales completos empiezan el día 1. Si el último período supera la vigencia, lo dejamos para revisar."
              className="col-span-full"
            >
              <Select {...choice('period')}>
                <option value="source">Mantener los plazos de la factura de base</option>
                <option value="calendar" disabled={!includesServices(base)}>
                  Períodos completos de calendario
                </option>
              </Select>
            </Field>
            <Field label="Notas del contrato" className="col-span-full">
              <TextArea maxLength={MAX_NOTES_LENGTH} {...field('notes')} />
            </Field>
            <Checkbox
              label="Emitir automáticamente cada período"
              hint="Revisá el importe, el cliente, el emisor y la vigencia antes de autorizarlo."
              disabled={busy || !setup.canEmit}
              checked={typed.autoEmit}
              onChange={field('autoEmit').onChange}
              className="col-span-full"
            />
            <Button
              type="submit"
              variant="dark"
              disabled={busy || !base || fetchAction.busy}
              className="col-span-full @md:justify-self-start"
            >
              {busy ? 'Guardando…' : typed.autoEmit ? 'Revisar y autorizar' : 'Revisar y guardar'}
            </Button>
          </div>
        </div>
      </CardForm>
    </TitledCard>
  )
}
