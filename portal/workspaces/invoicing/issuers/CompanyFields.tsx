// The fields that the registration of a company and its settings share. Each form has its own order.
import type { ComponentProps } from 'react'
import type { Issuer } from '#core/api/invoicing/setupRecords.ts'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { NumberInput } from '#kit/fields/NumberInput.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'

export type CompanyForm = { values: Partial<Issuer>; change: (fields: Partial<Issuer>) => void }

type TextName = { [Name in keyof Issuer]-?: string extends Issuer[Name] ? Name : never }[keyof Issuer]
type LabeledField = { form: CompanyForm; label: string; required?: boolean }
type TextProps = LabeledField & { name: TextName } & Pick<ComponentProps<'input'>, 'type' | 'inputMode' | 'placeholder'>

export function CompanyTextField({ form, name, label, required, ...input }: TextProps) {
  return (
    <Field label={label} required={required}>
      <TextInput {...input} value={form.values[name]} onChange={(text) => form.change({ [name]: text })} />
    </Field>
  )
}

type ChoiceProps = LabeledField & {
  name: 'taxCondition' | 'mode' | 'connectionType' | 'startDateOmission'
  /** The options by value. Choosing the option with an empty value removes the field from the record. */
  labels: Record<string, string>
  /** The option that is shown if the record has no value. */
  valueIfMissing?: string
  hint?: string
}

export function CompanySelectField({ form, name, labels, valueIfMissing = '', ...field }: ChoiceProps) {
  return (
    <Field {...field}>
      <LabelSelect
        labels={labels}
        value={form.values[name] ?? valueIfMissing}
        onChange={({ target }) => form.change({ [name]: target.value || undefined })}
      />
    </Field>
  )
}

export const ContactFields = ({ form }: { form: CompanyForm }) => (
  <>
    <CompanyTextField form={form} name="address" label="Domicilio fiscal" />
    <CompanyTextField form={form} name="city" label="Localidad" />
    <CompanyTextField form={form} name="province" label="Provincia" />
    <CompanyTextField form={form} name="postalCode" label="Código postal" />
    <CompanyTextField form={form} name="email" label="Correo de la empresa" type="email" />
    <CompanyTextField form={form} name="phone" label="Teléfono" type="tel" />
  </>
)

export const TaxConditionField = ({ form }: { form: CompanyForm }) => (
  <CompanySelectField
    form={form}
    name="taxCondition"
    label="Condición frente al IVA"
    required
    labels={{ '': 'Elegí la condición', registered: 'Responsable inscripto', monotax: 'Monotributo', exempt: 'Exento' }}
  />
)

export const ConnectionTypeField = (field: { form: CompanyForm; valueIfMissing: Issuer['connectionType'] }) => (
  <CompanySelectField
    {...field}
    name="connectionType"
    label="Conexión con ARCA"
    labels={{ delegation: 'Autorizar a BRIVOK para facturar', certificate: 'Usar un certificado propio' }}
  />
)

export const PointOfSaleNumberField = ({ form, placeholder }: { form: CompanyForm; placeholder?: string }) => (
  <Field label="Punto de venta" required>
    <NumberInput
      min={1}
      max={99_999}
      placeholder={placeholder}
      value={form.values.pointOfSale}
      onChange={(pointOfSale) => form.change({ pointOfSale: pointOfSale ?? undefined })}
      className="text-left"
    />
  </Field>
)

export const ActivityFields = ({ form, omissionHint }: { form: CompanyForm; omissionHint: string }) => (
  <>
    <CompanyTextField
      form={form}
      name="iibb"
      label="Ingresos brutos"
      placeholder="Número de inscripción o condición de no contribuyente"
    />
    <Field label="Inicio de actividades del local o punto de venta">
      <DateInput value={form.values.startDate} onChange={({ target }) => form.change({ startDate: target.value })} />
    </Field>
    <CompanySelectField
      form={form}
      name="startDateOmission"
      label="Fecha en facturas de servicios"
      hint={omissionHint}
      labels={{
        '': 'Mostrar inicio de actividades',
        professional_fees: 'Honorarios profesionales universitarios',
        services_without_customer_premises: 'Servicios sin local de atención',
      }}
    />
  </>
)
