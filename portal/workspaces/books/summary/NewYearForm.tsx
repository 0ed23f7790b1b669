import type { SubmitEvent } from 'react'
import { ledgerApi } from '#core/api/ledgerApi.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { currentYearRange } from '../booksLabels.ts'
import { FilterRow, PeriodFields } from '../parts/filters.tsx'

export function NewYearForm({ sociedad, writes }: { sociedad: string; writes: Writes }) {
  const draft = useDraft(
    { ...currentYearRange(), nombre: '' },
    { name: `ejercicio-${sociedad}`, busy: writes.running === 'year', presets: ['desde', 'hasta'] },
  )
  const { desde, hasta, nombre } = draft.values

  async function create(event: SubmitEvent) {
    event.preventDefault()
    const year = { desde, hasta, nombre: nombre.trim() || undefined }
    if (await writes.run('year', () => ledgerApi.crearEjercicio(sociedad, year))) draft.restart({ nombre: '' })
  }

  return (
    <TitledCard
      title="Nuevo ejercicio"
      description="Empieza el primer día de un mes y termina el último día de un mes (hasta doce meses). Se crean sus meses, todos abiertos."
      className="print:hidden"
    >
      <form aria-label="Nuevo ejercicio" onSubmit={create}>
        <FilterRow>
          <PeriodFields value={draft.values} onChange={({ desde, hasta }) => draft.change({ desde, hasta })} />
          <Field label="Nombre (opcional)" className="w-56 @max-xl:grow">
            <TextInput placeholder="Por defecto, el año" {...draft.field('nombre')} />
          </Field>
          <WriteButton
            type="submit"
            writes={writes}
            name="year"
            variant="dark"
            busyLabel="Creando…"
            disabled={!desde || !hasta}
          >
            Crear ejercicio
          </WriteButton>
        </FilterRow>
      </form>
    </TitledCard>
  )
}
