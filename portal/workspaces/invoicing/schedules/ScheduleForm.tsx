import { addRowOnce, assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { InvoiceSchedule, NewSchedule } from '#core/api/invoicing/recurringRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { businessToday } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { BaseInvoice } from '../bulk/BaseInvoice.tsx'
import { canBeRepeated } from '../bulk/baseInvoices.ts'
import { CONTRACT_FREQUENCIES } from '../bulk/labels.ts'
import { NameField } from '../bulk/NameField.tsx'
import { CardForm } from '../parts/Form.tsx'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'

const TITLE = 'Nueva programación'
const { quarterly: _, ...FREQUENCIES } = CONTRACT_FREQUENCIES

/**
 * Returns the dialog to confirm before invoices are issued automatically. The message names the first date, so that the
 * user notices if the customer was already billed for that month.
 */
const automaticIssuingDialog = ({ nextDate }: Pick<NewSchedule, 'nextDate'>) => ({
  title: 'Autorizar facturación periódica',
  confirm: 'Autorizar programación',
  message: `Los próximos comprobantes se emitirán en ARCA con los conceptos y precios de esta factura. En dólares, consultaremos la cotización de ARCA de cada nueva fecha. Podés pausar la programación cuando quieras.\nPrimera fecha: ${formatDate(nextDate)}.`,
})

export type ScheduleProps = Pick<InvoicingAction, 'run' | 'busy'> & { setup: InvoicingSetup }

/**
 * After a lost response, finds the schedule that the request has created. Rejects if it is not in the list: it may
 * still appear, and a second schedule would bill the customer twice.
 */
async function findCreatedSchedule(name: string, listedBefore: InvoiceSchedule[] | undefined) {
  const isNew = ({ id }: InvoiceSchedule) => listedBefore?.every((listed) => listed.id !== id)
  const created = (await invoicingApi.schedules()).find((schedule) => schedule.name === name.trim() && isNew(schedule))
  return created ?? Promise.reject(new Error('Not in the list'))
}

type TypedSchedule = Omit<NewSchedule, 'invoiceId' | 'confirmed'> & { base?: Invoice }

type Props = ScheduleProps & {
  /** The schedules in the displayed list. */
  listed?: InvoiceSchedule[]
}

export function ScheduleForm({ setup, run, busy, listed }: Props) {
  const { values, field, choice, change, restart, snapshot } = useDraft<TypedSchedule, string[]>(
    {
      name: '',
      base: undefined,
      frequency: 'monthly',
      nextDate: businessToday(),
      autoEmit: false,
    },
    { name: 'programacion', busy, presets: ['nextDate'], relatedData: listed?.map(({ id }) => id) },
  )
  const { base, ...terms } = values
  const fetchAction = useAction()

  async function save() {
    if (!base) return
    if (values.autoEmit && !(await confirmDialog(automaticIssuingDialog(terms)))) return
    // The base can be a draft whose amounts a colleague has changed since. Check its version here, because the request
    // does not contain it.
    const newest = await invoicingApi.get(base.id)
    if (newest.version !== base.version) change({ base: newest })
    assertUnchanged(newest.version, base.version)
    // If the response was lost and the page was reloaded, the schedule in the restored form may already exist.
    await addRowOnce(
      invoicingApi.schedules,
      ({ name }) => name === values.name.trim(),
      snapshot,
      () =>
        invoicingApi.schedule({ ...terms, invoiceId: base.id, confirmed: values.autoEmit }, () =>
          findCreatedSchedule(values.name, listed),
        ),
    )
    restart({ name: '' })
  }

  return (
    <TitledCard title={TITLE} className="print:hidden">
      <CardForm label={TITLE} onSubmit={() => run(save, { name: 'schedule' })}>
        <NameField label="Nombre" {...field('name')} />
        <BaseInvoice
          base={base}
          canBeBase={(invoice) => canBeRepeated(invoice, setup.types)}
          fetchAction={fetchAction}
          disabled={busy || fetchAction.busy}
          onChange={(picked) => change({ base: picked })}
        />
        <div className="grid @xs:grid-cols-2 gap-x-4 gap-y-3.5">
          <Field label="Frecuencia">
            <Select {...choice('frequency')}>{renderOptions(FREQUENCIES)}</Select>
          </Field>
          <Field label="Próxima fecha" required>
            <DateInput {...choice('nextDate')} />
          </Field>
        </div>
        <Checkbox
          label="Emitir automáticamente en ARCA"
          disabled={!setup.canEmit}
          checked={values.autoEmit}
          onChange={field('autoEmit').onChange}
        />
        <Button
          type="submit"
          variant="dark"
          disabled={busy || !base || fetchAction.busy || !setup.canSchedule}
          className="@xs:justify-self-start"
        >
          Guardar programación
        </Button>
      </CardForm>
    </TitledCard>
  )
}
