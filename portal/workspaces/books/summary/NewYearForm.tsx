import { type SubmitEvent, useState } from 'react'
import { ledgerApi } from '#core/api/ledgerApi.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { currentYearRange } from '../booksLabels.ts'
import { FilterRow, PeriodFields } from '../parts/filters.tsx'

export function NewYearForm({ sociedad, writes }: { sociedad: string; writes: Writes }) {
  const [period, setPeriod] = useState(currentYearRange)
  const [nombre, setNombre] = useState('')

  function create(event: SubmitEvent) {
    event.preventDefault()
    const year = { ...period, nombre: nombre.trim() || undefined }
    void writes.run('year', () => ledgerApi.crearEjercicio(sociedad, year))
  }

  return (
    <TitledCard
      title="Nuevo ejercicio"
      description="Empieza el primer día de un mes y termina el último día de un mes (hasta doce meses). Se crean sus meses, todos abiertos."
      className="print:hidden"
    >
      <form aria-label="Nuevo ejercicio" onSubmit={create}>
        <FilterRow>
          <PeriodFields value={period} onChange={setPeriod} />
          <Field label="Nombre (opcional)" className="w-56 @max-xl:grow">
            <TextInput
              aria-label="Nombre del ejercicio"
              placeholder="Por defecto, el año"
              value={nombre}
              onChange={setNombre}
            />
          </Field>
          <WriteButton
            type="submit"
            writes={writes}
            name="year"
            variant="dark"
            busyLabel="Creando…"
            disabled={!period.desde || !period.hasta}
          >
            Crear ejercicio
          </WriteButton>
        </FilterRow>
      </form>
    </TitledCard>
  )
}
