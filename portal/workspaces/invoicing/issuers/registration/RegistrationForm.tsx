import type { PlatformAuthorization, PointOfSale } from '#core/api/invoicing/issuerRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { formatPointOfSale } from '../../invoice/vouchers.ts'
import { ButtonRow, FieldGrid, Form } from '../../parts/Form.tsx'
import { DelegationGuide } from '../access/ArcaLinks.tsx'
import {
  ActivityFields,
  type CompanyForm,
  CompanyTextField,
  ConnectionTypeField,
  ContactFields,
  PointOfSaleNumberField,
  TaxConditionField,
} from '../CompanyFields.tsx'
import { isCompleteCuit } from '../issuerLabels.ts'
import { changeCompanyFields } from './registration.ts'
import type { RegistrationProps } from './useCompanyRegistration.ts'

function PointOfSaleField({ form, listed }: { form: CompanyForm; listed?: PointOfSale[] }) {
  if (!listed?.length)
    return <PointOfSaleNumberField form={form} placeholder="Tu punto de venta de facturación electrónica" />
  return (
    <Field label="Punto de venta" required>
      <Select
        value={form.values.pointOfSale ?? ''}
        onChange={({ target }) => form.change({ pointOfSale: Number(target.value) || undefined })}
      >
        <option value="">Elegí un punto de venta</option>
        {renderOptions(listed.map(({ number, name }) => [number, `${formatPointOfSale(number)} · ${name}`] as const))}
      </Select>
    </Field>
  )
}

const DelegationInfo = ({ platform }: { platform?: PlatformAuthorization }) => (
  <div className="grid gap-1.5 rounded-control bg-soft p-3.5">
    <h3 className="flex items-center gap-2 font-semibold">
      <ShieldCheckIcon className="size-4 text-muted" />
      Autorización en ARCA
    </h3>
    {platform?.available && (
      <p>
        En el Administrador de Relaciones de ARCA, autorizá el servicio Facturación Electrónica al CUIT{' '}
        <b className="figures">{platform.certificateCuit}</b>. Después comprobamos tu punto de venta.
      </p>
    )}
    {platform && !platform.available && (
      <p>
        El equipo debe completar primero la autorización fiscal de BRIVOK. Guardar la empresa todavía no habilita la
        emisión.
      </p>
    )}
    <DelegationGuide />
  </div>
)

type Props = RegistrationProps & { canEdit: boolean; onCancel?: () => void }

export function RegistrationForm({ registration, canEdit, onCancel }: Props) {
  const { cuit, preview, reviewed, platform, busy, running, update, register, errorOf } = registration
  const form: CompanyForm = {
    values: registration.form,
    change: (fields) => update((current) => changeCompanyFields(current, fields)),
  }
  return (
    <Form label="Datos fiscales" onSubmit={register}>
      <FieldGrid>
        <CompanyTextField form={form} name="name" label="Razón social" required />
        <TaxConditionField form={form} />
        <ContactFields form={form} />
        <ActivityFields
          form={form}
          omissionHint="Solo si corresponde a tu actividad. En ventas de bienes o servicios mixtos seguimos usando la fecha."
        />
        <ConnectionTypeField form={form} valueIfMissing="delegation" />
        <PointOfSaleField form={form} listed={preview?.pointsOfSale} />
      </FieldGrid>
      {form.values.connectionType !== 'certificate' && <DelegationInfo platform={platform.data} />}
      <Checkbox
        label="Revisé los datos de la empresa y el punto de venta."
        checked={reviewed}
        onChange={(ticked) => update((current) => ({ ...current, reviewed: ticked }))}
      />
      <ActionLine error={errorOf('register')} />
      <ButtonRow>
        <Button type="submit" variant="dark" disabled={busy || !reviewed || !isCompleteCuit(cuit) || !canEdit}>
          {running === 'register' ? 'Registrando…' : 'Registrar empresa'}
        </Button>
        {onCancel && (
          <Button variant="ghost" disabled={running === 'register'} onClick={onCancel}>
            Cancelar
          </Button>
        )}
      </ButtonRow>
    </Form>
  )
}
