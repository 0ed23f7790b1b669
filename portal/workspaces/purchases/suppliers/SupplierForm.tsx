import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { FormCard, type FormProps } from '../../shared/forms/FormCard.tsx'
import { purchasesApi } from '../purchasesApi.ts'

export function SupplierForm({ writes, onSaved }: FormProps) {
  const draft = useDraft(
    { nombre: '', cuit: '', condicionIva: '', email: '', telefono: '', cbu: '', aliasCbu: '' },
    { name: 'proveedor', lastsOnPage: true },
  )

  async function save() {
    const send = () => purchasesApi.guardarProveedor(draft.values)
    if (!(await writes.run('supplier', send, ({ nombre }) => `Proveedor «${nombre}» guardado.`))) return
    draft.reset()
    onSaved()
  }

  return (
    <FormCard
      title="Nuevo proveedor"
      writes={writes}
      name="supplier"
      submitLabel="Guardar"
      busyLabel="Guardando…"
      onSubmit={save}
    >
      <Field label="Nombre / Razón social" required className="@sm:col-span-2">
        <TextInput {...draft.field('nombre')} />
      </Field>
      <Field label="CUIT">
        <TextInput {...draft.field('cuit')} inputMode="numeric" />
      </Field>
      <Field label="Condición IVA">
        <TextInput {...draft.field('condicionIva')} />
      </Field>
      <Field label="Email">
        <TextInput {...draft.field('email')} inputMode="email" />
      </Field>
      <Field label="Teléfono">
        <TextInput {...draft.field('telefono')} inputMode="tel" />
      </Field>
      <Field label="CBU (22 dígitos, para lotes)">
        <TextInput {...draft.field('cbu')} inputMode="numeric" />
      </Field>
      <Field label="Alias CBU">
        <TextInput {...draft.field('aliasCbu')} />
      </Field>
    </FormCard>
  )
}
