import { useQuery } from '@tanstack/react-query'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { FormCard } from '../shared/forms/FormCard.tsx'
import { LabelSelect } from '../shared/forms/LabelSelect.tsx'
import { RecordChoice } from '../shared/forms/RecordChoice.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { LEAVE_TYPES } from './labels.ts'
import { payrollApi } from './payrollApi.ts'
import { employeesQuery } from './queries.ts'
import type { NewLeave } from './records.ts'

export function LeaveRequestForm({ writes }: { writes: Writes }) {
  const employees = useQuery(employeesQuery)
  const draft = useDraft<NewLeave>(
    { empleadoId: '', tipo: 'vacaciones', desde: '', hasta: '', notas: '' },
    { name: 'sueldos-licencia', busy: writes.running === 'leave', keptAcrossViews: true },
  )

  async function save() {
    if (await writes.run('leave', () => payrollApi.crearLicencia(draft.values), 'Licencia registrada.')) draft.reset()
  }

  return (
    <FormCard
      title="Cargar licencia / vacaciones"
      writes={writes}
      name="leave"
      submitLabel="Registrar"
      busyLabel="Registrando…"
      onSubmit={save}
    >
      <RecordChoice
        label="Empleado"
        emptyLabel="Empleado *"
        required
        {...draft.field('empleadoId')}
        query={employees}
        choices={employees.data?.map(({ id, nombre }) => [id, nombre])}
        failure="No pudimos cargar los legajos."
        none="Cargá el primero en la pestaña «Legajos»."
      />
      <Field label="Tipo">
        <LabelSelect {...draft.choice('tipo')} labels={LEAVE_TYPES} />
      </Field>
      <Field label="Desde" required>
        <DateInput {...draft.choice('desde')} />
      </Field>
      <Field label="Hasta" required>
        <DateInput {...draft.choice('hasta')} />
      </Field>
    </FormCard>
  )
}
