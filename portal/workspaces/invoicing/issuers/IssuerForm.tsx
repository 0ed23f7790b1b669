import { Button } from '#core/ui/Button.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { CbuInput } from '../../shared/forms/CbuInput.tsx'
import { CardActionOutcome } from '../parts/ActionOutcome.tsx'
import { ButtonRow, FieldGrid, Form } from '../parts/Form.tsx'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'
import {
  ActivityFields,
  type CompanyForm,
  CompanySelectField,
  CompanyTextField,
  ConnectionTypeField,
  ContactFields,
  PointOfSaleNumberField,
  TaxConditionField,
} from './CompanyFields.tsx'
import { MODE_LABELS } from './issuerLabels.ts'

type Props = {
  form: CompanyForm
  savedCbu?: string
  action: InvoicingAction
  maySave: boolean
  onSave: () => unknown
}

export function IssuerForm({ form, savedCbu, action, maySave, onSave }: Props) {
  const { values, change } = form
  return (
    <WorkspaceCard title="Datos de la empresa">
      <Form label="Datos de la empresa" onSubmit={onSave}>
        <FieldGrid>
          <CompanyTextField form={form} name="name" label="Razón social" required />
          <CompanyTextField form={form} name="cuit" label="CUIT" inputMode="numeric" required />
          <ContactFields form={form} />
          <TaxConditionField form={form} />
          <PointOfSaleNumberField form={form} />
          <CompanySelectField
            form={form}
            name="mode"
            label="Facturación"
            labels={MODE_LABELS}
            valueIfMissing="production"
          />
          <ConnectionTypeField form={form} valueIfMissing="certificate" />
          <ActivityFields
            form={form}
            omissionHint="Elegí una excepción solo si corresponde a tu actividad. En ventas de bienes o servicios mixtos la fecha sigue siendo necesaria."
          />
          <Field label="CBU para cobrar">
            <CbuInput value={values.cbu} savedValue={savedCbu} onChange={(cbu) => change({ cbu })} />
          </Field>
          <CompanyTextField form={form} name="paymentBank" label="Banco de la cuenta de cobro" />
          <CompanyTextField form={form} name="paymentAlias" label="Alias para cobrar" />
          <CompanyTextField form={form} name="paymentAccount" label="Número de cuenta" />
          <Field label="No permitir fechas anteriores a">
            <DateInput
              value={values.restrictionDate}
              onChange={({ target }) => change({ restrictionDate: target.value || null })}
            />
          </Field>
        </FieldGrid>
        <Checkbox
          label="Habilitar emisión para esta empresa"
          checked={values.enabled === true}
          onChange={(enabled) => change({ enabled })}
        />
        <CardActionOutcome {...action} />
        <ButtonRow>
          <Button type="submit" variant="dark" disabled={action.busy || !maySave}>
            Guardar empresa
          </Button>
        </ButtonRow>
      </Form>
    </WorkspaceCard>
  )
}
