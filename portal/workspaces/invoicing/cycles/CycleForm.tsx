import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { NameField } from '../bulk/NameField.tsx'
import { useIdempotentDraft } from '../bulk/useIdempotentDraft.ts'
import { CardForm } from '../parts/Form.tsx'
import { renderRecordOptions } from '../parts/renderRecordOptions.tsx'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'

const TITLE = 'Prepará un ciclo de facturación'

type Props = {
  issuers: Issuer[]
  runner: InvoicingAction
  /** Whether to highlight the button as the main action of the page: true until a cycle is selected. */
  isMainAction: boolean
  onCreated: (id: string) => void
}

export function CycleForm({ issuers, runner: { run, busy }, isMainAction, onCreated }: Props) {
  const { values, field, choice, restart, requestKey } = useIdempotentDraft(
    {
      name: '',
      issuerId: issuers[0]?.id ?? '',
      from: '',
      to: '',
      requireDualControl: false,
    },
    { name: 'ciclo', busy, presets: ['issuerId'] },
  )

  // If another tab has switched the company, the chosen issuer is no longer available.
  const isIssuerAvailable = issuers.some(({ id }) => id === values.issuerId)

  async function create() {
    const { id } = await invoicingApi.createCycle({ ...values, requestKey })
    restart({ name: '' })
    onCreated(id)
  }

  return (
    <TitledCard
      title={TITLE}
      description="Reunimos los borradores de la empresa y las fechas que elijas. Revisás los ejemplos y autorizás los que estén listos en un solo paso."
      className="print:hidden"
    >
      <CardForm label={TITLE} onSubmit={() => run(create)}>
        <div className="grid @4xl:grid-cols-[1fr_1fr_10rem_10rem_auto] @md:grid-cols-2 grid-cols-1 items-start gap-3">
          <NameField label="Nombre" placeholder="Abonos de octubre" {...field('name')} />
          <Field label="Empresa" required>
            <Select {...choice('issuerId')} value={isIssuerAvailable ? values.issuerId : ''}>
              {renderRecordOptions(issuers, 'Elegí una empresa')}
            </Select>
          </Field>
          <Field label="Fecha desde" required>
            <DateInput {...choice('from')} />
          </Field>
          <Field label="Fecha hasta" required>
            <DateInput {...choice('to')} />
          </Field>
          <div className="col-span-full flex flex-wrap items-center justify-between gap-x-6 gap-y-2">
            <Checkbox
              label="Exigir doble control (otra persona debe autorizar la emisión)"
              checked={values.requireDualControl}
              onChange={field('requireDualControl').onChange}
            />
            <p className="text-caption text-muted">
              Los borradores pueden llegar desde tus conexiones o archivos. Preparar el ciclo no emite comprobantes.
            </p>
          </div>
          <Button
            type="submit"
            className="@4xl:col-start-5 @4xl:row-start-1 @4xl:mt-6 @md:justify-self-start"
            variant={isMainAction ? 'dark' : 'outline'}
            disabled={busy || !issuers.length}
          >
            Preparar ciclo
          </Button>
        </div>
      </CardForm>
    </TitledCard>
  )
}
