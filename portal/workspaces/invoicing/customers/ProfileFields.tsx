import { classNames } from '#core/ui/classNames.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field, LABEL_CLASS } from '#kit/fields/Field.tsx'
import { NumberInput } from '#kit/fields/NumberInput.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextArea, TextInput } from '#kit/fields/TextInput.tsx'
import { CustomerPicker, UNIDENTIFIED_DOCUMENT } from '../../shared/CustomerPicker.tsx'
import { DOCUMENT_TYPES, VAT_CONDITIONS, vatConditionName } from '../invoice/customers.ts'
import { FieldGrid } from '../parts/Form.tsx'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'
import type { CustomerSheetForm } from './useCustomerSheetForm.ts'

const renderCodeOptions = (codes: typeof DOCUMENT_TYPES) =>
  renderOptions(codes.map(({ id, name }) => [id, name] as const))

export function ProfileFields({ form, locked }: { form: CustomerSheetForm; locked: boolean }) {
  const {
    typed: { customer, profile, parentName },
    changeCustomer,
    changeProfile,
  } = form
  const chooseDocumentType = (documentType: number) =>
    changeCustomer({ documentType, ...(documentType === UNIDENTIFIED_DOCUMENT && { documentNumber: '0' }) })

  return (
    <WorkspaceCard title="Datos fiscales y comerciales">
      <FieldGrid>
        <Field label="Nombre o razón social">
          <TextInput autoFocus={!customer.id} value={customer.name} onChange={(name) => changeCustomer({ name })} />
        </Field>
        <div className="flex items-end gap-2">
          <Field label="Documento" className="shrink-0">
            <Select value={customer.documentType} onChange={({ target }) => chooseDocumentType(Number(target.value))}>
              {renderCodeOptions(DOCUMENT_TYPES)}
            </Select>
          </Field>
          <TextInput
            aria-label="Número de documento"
            inputMode="numeric"
            disabled={customer.documentType === UNIDENTIFIED_DOCUMENT}
            value={customer.documentNumber}
            onChange={(documentNumber) => changeCustomer({ documentNumber })}
            className="min-w-0 flex-1"
          />
        </div>
        <Field label="Condición frente al IVA">
          <Select
            // Without a placeholder, the select would show its first option if the customer's condition is not in the
            // list.
            placeholder={vatConditionName(customer.vatCondition)}
            value={customer.vatCondition}
            onChange={({ target }) => changeCustomer({ vatCondition: Number(target.value) })}
          >
            {renderCodeOptions(VAT_CONDITIONS)}
          </Select>
        </Field>
        <Field label="Domicilio fiscal">
          <TextInput value={customer.address} onChange={(address) => changeCustomer({ address })} />
        </Field>
        <Field label="Correo principal">
          <TextInput type="email" value={customer.email} onChange={(email) => changeCustomer({ email })} />
        </Field>
        <Field label="Teléfono principal">
          <TextInput value={customer.phone} onChange={(phone) => changeCustomer({ phone })} />
        </Field>
        <Field label="Responsable comercial">
          <TextInput value={profile.owner} onChange={(owner) => changeProfile({ owner })} />
        </Field>
        <Field label="Categoría">
          <TextInput
            placeholder="Por ejemplo, Empresa"
            value={profile.category}
            onChange={(category) => changeProfile({ category })}
          />
        </Field>
        <Field label="Plazo acordado de pago (días)" hint="Referencia comercial para preparar comprobantes.">
          <NumberInput
            min={0}
            max={3650}
            value={profile.paymentDays}
            onChange={(paymentDays = null) => changeProfile({ paymentDays })}
            className="text-left"
          />
        </Field>
        <fieldset className="min-w-0">
          <legend className={classNames(LABEL_CLASS, 'mb-1.5')}>Empresa relacionada</legend>
          <CustomerPicker
            active={false}
            exclude={customer.id}
            disabled={locked}
            value={profile.parentId ? { id: profile.parentId, name: parentName ?? '' } : null}
            onChange={form.setParentCompany}
          />
        </fieldset>
        <Field label="Notas" className="col-span-full">
          <TextArea value={profile.notes} onChange={(notes) => changeProfile({ notes })} />
        </Field>
        <Checkbox
          label="Cliente activo"
          checked={customer.active}
          onChange={(active) => changeCustomer({ active })}
          className="col-span-full"
        />
      </FieldGrid>
    </WorkspaceCard>
  )
}
