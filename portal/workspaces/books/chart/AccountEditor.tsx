/*
 * Edits an account or creates one, either at the top level or below a parent. `initialValues`
 * fills a draft that the fields write to. On saving, the draft is merged with the newest stored
 * values, fields that must not change are dropped, and the rest is sent through `writes`. The form
 * closes only after a successful write. Closing it in another way first goes through the check for
 * unsaved changes.
 */
import { type SubmitEvent, useId } from 'react'
import { ledgerApi } from '#core/api/ledgerApi.ts'
import { Button } from '#core/ui/Button.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { WriteResultAlert } from '../../shared/page/PageAlerts.tsx'
import { accountTypeLabels } from '../booksLabels.ts'
import { BooksDialog } from '../parts/BooksDialog.tsx'
import { requireBeforeWriting, useBookWrites } from '../queries.ts'
import type { AccountEdit } from './useAccountActions.ts'

/**
 * Prefers the account itself, then the parent, then defaults. A sub-account of 1.1.01 starts with
 * the code "1.1.01." and takes over the type, normal balance, statement heading and monetary flag.
 * It does not inherit the name, the external code or `imputable`, which starts as true although
 * the parent is a grouping account.
 */
function initialValues({ cuenta, padre }: AccountEdit) {
  const model = cuenta ?? padre
  return {
    codigo: cuenta?.codigo ?? (padre ? `${padre.codigo}.` : ''),
    nombre: cuenta?.nombre ?? '',
    tipo: model?.tipo ?? 'activo',
    naturaleza: model?.naturaleza ?? 'D',
    rubroEeff: model?.rubroEeff ?? '',
    codigoExterno: cuenta?.codigoExterno ?? '',
    imputable: cuenta?.imputable ?? true,
    monetaria: model?.monetaria ?? false,
  }
}

/** A form for an account. `onClose` is also called after a successful save. */
export function AccountEditor({
  sociedad,
  edicion,
  onClose,
}: {
  sociedad: string
  edicion: AccountEdit
  onClose: () => void
}) {
  const { cuenta, padre } = edicion
  const formId = useId()
  const writes = useBookWrites(sociedad)
  // The name keeps drafts apart by company and by account. A new sub-account uses the parent's id,
  // so drafts below two different parents do not share a name.
  const { values, field, choice, leave, mergeWithNewest } = useDraft(initialValues(edicion), {
    name: `cuenta-${sociedad}-${cuenta?.id ?? `nueva-${padre?.id}`}`,
    busy: writes.busy,
    message: 'Si salís ahora, perdés los cambios de esta cuenta que no guardaste.',
  })
  const close = () => leave.ask(onClose)
  // An account with movements keeps its code, type, normal balance and use. The same flag disables
  // those fields and removes them from the request.
  const locked = Boolean(cuenta?.conMovimientos)

  // Returns undefined for a new account, and also when the account is no longer in the chart. In
  // both cases there are no stored values to merge with.
  async function fetchCurrentValues() {
    if (!cuenta) return undefined
    // Do not use the query's `refetch`, which returns the old accounts if another refetch cancels it.
    const { cuentas } = await requireBeforeWriting(ledgerApi.plan(sociedad))
    const stored = cuentas.find(({ id }) => id === cuenta.id)
    return stored && initialValues({ cuenta: stored })
  }

  // Without `preventDefault` the browser would submit the form itself and reload the page.
  async function save(event: SubmitEvent) {
    event.preventDefault()
    // Reading the newest values and saving them run as a single write, so the form counts as busy
    // during both steps.
    async function send() {
      const account = { id: cuenta?.id, ...(await mergeWithNewest(fetchCurrentValues)) }
      // For a locked account, `free` holds only the id, name, statement heading, external code and
      // monetary flag. A field added to the form is therefore sent for locked accounts too, unless
      // it is also taken out here.
      const { codigo, tipo, naturaleza, imputable, ...free } = account
      return ledgerApi.guardarCuenta(sociedad, locked ? free : account)
    }
    // Calls `onClose` directly and not `close`, which would go through the check for unsaved
    // changes. After a failure the form stays open with the typed values and shows the result.
    if (await writes.run('save', send)) onClose()
  }

  return (
    <BooksDialog
      titulo={cuenta ? 'Editar la cuenta' : padre ? `Nueva subcuenta de ${padre.nombre}` : 'Nueva cuenta'}
      descripcion={
        locked
          ? 'Tiene movimientos: conserva su código, tipo y saldo normal.'
          : 'El código sigue al de su cuenta superior, por ejemplo 1.1.01.007.'
      }
      ancho={560}
      onClose={close}
      outcome={<WriteResultAlert writes={writes} />}
      footer={
        <>
          <Button variant="ghost" disabled={writes.busy} onClick={close}>
            Cancelar
          </Button>
          <WriteButton type="submit" form={formId} writes={writes} name="save" variant="dark" busyLabel="Guardando…">
            Guardar
          </WriteButton>
        </>
      }
    >
      <form id={formId} onSubmit={save} className="grid gap-x-4 gap-y-3 sm:grid-cols-2">
        <Field label="Código" required>
          <TextInput autoFocus={!locked} disabled={locked} className="figures" {...field('codigo')} />
        </Field>
        <Field label="Nombre" required>
          <TextInput autoFocus={locked} aria-label="Nombre de la cuenta" {...field('nombre')} />
        </Field>
        <Field label="Tipo">
          <LabelSelect disabled={locked || Boolean(padre)} {...choice('tipo')} labels={accountTypeLabels} />
        </Field>
        <Field label="Saldo normal">
          <LabelSelect disabled={locked} {...choice('naturaleza')} labels={{ D: 'Deudor', A: 'Acreedor' }} />
        </Field>
        <Field label="Rubro del estado contable">
          <TextInput aria-label="Rubro" {...field('rubroEeff')} />
        </Field>
        <Field label="Código en tu sistema de gestión">
          <TextInput {...field('codigoExterno')} />
        </Field>
        <div className="col-span-full grid gap-2.5 pt-1">
          <Checkbox
            label="Recibe movimientos (si no, agrupa subcuentas)"
            disabled={locked}
            checked={values.imputable}
            onChange={field('imputable').onChange}
          />
          <Checkbox
            label="Es una partida monetaria"
            checked={values.monetaria}
            onChange={field('monetaria').onChange}
          />
        </div>
      </form>
    </BooksDialog>
  )
}
