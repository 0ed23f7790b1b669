import { apiClient } from '#core/api/apiClient.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { FormCard } from '../../shared/forms/FormCard.tsx'
import { FIRM_KEYS } from './firmApi.ts'
import { type ShowOutcome, useFirmWrites } from './useFirmWrites.ts'

export function AddClientCard({ showOutcome }: { showOutcome: ShowOutcome }) {
  const addWrites = useFirmWrites(showOutcome)
  const draft = useDraft({ nombre: '' }, { name: 'estudio-cliente', busy: addWrites.busy, keptAcrossViews: true })

  async function add() {
    const added = await addWrites.run('add', {
      send: () => apiClient.estudioSumar(draft.values.nombre.trim()),
      notice: ({ nombre }) => `Sumamos «${nombre}» a tu estudio.`,
      refresh: FIRM_KEYS,
    })
    if (added) draft.reset()
  }

  return (
    <FormCard
      title="Sumar empresa cliente"
      description="Creá un espacio independiente para un nuevo cliente y cambiá entre empresas con un solo ingreso."
      writes={addWrites}
      name="add"
      busyLabel="Creando…"
      submitLabel={
        <>
          <PlusIcon />
          Sumar cliente
        </>
      }
      onSubmit={add}
    >
      <Field label="Nombre" required className="col-span-full">
        <TextInput
          {...draft.field('nombre')}
          minLength={2}
          maxLength={80}
          placeholder="Razón social o nombre del cliente…"
        />
      </Field>
    </FormCard>
  )
}
