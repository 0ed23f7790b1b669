import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextArea, TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { parseQuantity } from '../../shared/figures.ts'
import { FormCard } from '../../shared/forms/FormCard.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { clientPortalApi } from '../clientPortalApi.ts'
import type { DunningRule } from '../records.ts'

const SUGGESTED_RULE = {
  nombre: 'Recordatorio 3 días antes',
  diasOffset: '-3',
  canal: 'whatsapp' as DunningRule['canal'],
  plantilla: 'Hola {{cliente}}, te recordamos que tu factura por {{importe}} vence el {{vencimiento}}.',
}

/**
 * The form for a reminder rule. It keeps its values after a save, because the next rule often differs only in its day.
 */
export function DunningRuleForm({ writes }: { writes: Writes }) {
  const { values, field, choice, restart } = useDraft(SUGGESTED_RULE, {
    name: 'recordatorio-portal',
    busy: writes.running === 'stage',
    keptAcrossViews: true,
  })
  async function save() {
    await clientPortalApi.guardarReglaDunning({ ...values, diasOffset: parseQuantity(values.diasOffset) })
    restart({})
  }

  return (
    <FormCard
      title="Nueva regla de recordatorio escalonado"
      description="Usá días negativos antes del vencimiento (ej. -3) o positivos después (ej. +5). Variables: {{cliente}}, {{importe}}, {{vencimiento}}."
      writes={writes}
      name="stage"
      submitLabel="Guardar regla"
      busyLabel="Guardando…"
      onSubmit={() => writes.run('stage', save, 'Regla de recordatorio guardada.')}
    >
      <Field label="Etapa" className="@sm:col-span-2">
        <TextInput {...field('nombre')} required placeholder="Nombre de la etapa *" />
      </Field>
      <Field label="Días desde el vencimiento" required>
        {/* Set no `inputMode`, because the numeric keypad of some phones has no minus key. */}
        <TextInput {...field('diasOffset')} placeholder="Días vs vencimiento (-3, 0, 5)" />
      </Field>
      <Field label="Canal">
        <Select {...choice('canal')}>
          <option value="whatsapp">WhatsApp</option>
          <option value="correo">Correo electrónico</option>
        </Select>
      </Field>
      <Field label="Mensaje" className="col-span-full">
        <TextArea {...field('plantilla')} required rows={2} placeholder="Plantilla del mensaje *" />
      </Field>
    </FormCard>
  )
}
