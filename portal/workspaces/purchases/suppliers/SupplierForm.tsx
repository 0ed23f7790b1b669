/*
 * Adds a supplier or edits an existing one, depending on whether `supplier` is given. The typed
 * values live in a draft. On saving, they are merged with the newest stored values, sent to the
 * server, and the answer is written into the cached supplier list. Only after a successful write
 * is the draft reset and the caller told.
 */
import { useQueryClient } from '@tanstack/react-query'
import { type RefObject, useImperativeHandle } from 'react'
import { createRowFetcher } from '#core/api/concurrentChanges.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import type { ConfirmLeaving } from '#kit/fields/useLeaveCheck.ts'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { CbuInput } from '../../shared/forms/CbuInput.tsx'
import { FormCard, type FormProps } from '../../shared/forms/FormCard.tsx'
import { purchasesApi } from '../purchasesApi.ts'
import { suppliersQuery } from '../queries.ts'
import type { NewSupplier, Supplier } from '../records.ts'

/**
 * Turns missing fields into empty strings, so that every input has a text value. It also picks
 * only the editable fields, which keeps balances, notes and the active flag out of the draft and
 * out of the request.
 */
const toFormValues = (supplier?: Supplier): NewSupplier => ({
  nombre: supplier?.nombre ?? '',
  cuit: supplier?.cuit ?? '',
  condicionIva: supplier?.condicionIva ?? '',
  email: supplier?.email ?? '',
  telefono: supplier?.telefono ?? '',
  cbu: supplier?.cbu ?? '',
  aliasCbu: supplier?.aliasCbu ?? '',
})

type Props = FormProps & {
  /** The supplier to edit. Without it, the form adds a new one. */
  supplier?: Supplier
  leaveFormRef?: RefObject<ConfirmLeaving | null>
  onCancel?: () => void
}

export function SupplierForm({ writes, onSaved, supplier, leaveFormRef, onCancel }: Props) {
  const cache = useQueryClient()
  const id = supplier?.id
  // Each supplier has a draft name of its own, so edits of two suppliers do not mix. Only the
  // draft of a new supplier is kept across views.
  const draft = useDraft(toFormValues(supplier), {
    name: id ? `proveedor-${id}` : 'proveedor',
    busy: writes.running === 'supplier',
    keptAcrossViews: !id,
  })
  // Lends the draft's leave check to the parent, which can then ask before it closes or replaces
  // this form.
  useImperativeHandle(leaveFormRef, () => draft.leave.ask)

  // Reads the supplier as it is stored now, in the same shape as the draft so that the two can be
  // merged. Gives a falsy result if no row is found.
  async function fetchFormValues() {
    const stored = await createRowFetcher(id, purchasesApi.proveedores)()
    return stored && toFormValues(stored)
  }

  async function save() {
    // Merging is part of the write, so it happens while `writes` counts this form as running. For
    // a new supplier `id` is undefined and no cached row matches, so the list keeps its rows; a
    // list that was never loaded stays unset.
    async function send() {
      const saved = await purchasesApi.guardarProveedor({ id, ...(await draft.mergeWithNewest(fetchFormValues)) })
      // Put the saved supplier into the cached list. If refetching the list failed, the drawer would otherwise show the
      // old bank account below the success message.
      cache.setQueryData(suppliersQuery.queryKey, (all) => all?.map((one) => (one.id === id ? saved : one)))
      return saved
    }
    // A falsy result means that nothing was saved. The draft then stays as typed and the form
    // stays open.
    if (!(await writes.run('supplier', send, ({ nombre }) => `Proveedor «${nombre}» guardado.`))) return
    draft.reset()
    onSaved()
  }

  return (
    <FormCard
      title={id ? 'Editar proveedor' : 'Nuevo proveedor'}
      action={
        onCancel && (
          <ActionButton type="button" onClick={() => draft.leave.ask(onCancel)}>
            <CloseIcon />
            Cancelar
          </ActionButton>
        )
      }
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
        <CbuInput {...draft.field('cbu')} />
      </Field>
      <Field label="Alias CBU">
        <TextInput {...draft.field('aliasCbu')} />
      </Field>
    </FormCard>
  )
}
