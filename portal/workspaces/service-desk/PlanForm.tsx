/*
 * Form that adds a plan to the catalogue. The draft holds what the user typed, mostly as text, and
 * saving converts it to the units of the API, cents and basis points. The draft is cleared only
 * after a successful write, so a rejected plan can be corrected and sent again.
 */
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { parseQuantity } from '../shared/figures.ts'
import { FormCard } from '../shared/forms/FormCard.tsx'
import { CurrencyField } from '../shared/forms/LabelSelect.tsx'
import { QuantityField } from '../shared/forms/QuantityField.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import type { NewPlan } from './records.ts'
import { serviciosCrmApi } from './serviciosCrmApi.ts'

/**
 * No field of the form edits categoria, so plans created here are sent as "bundle". The price
 * starts as null and not as 0, because 0 is a price that the user may enter.
 */
const BLANK = {
  codigo: '',
  nombre: '',
  categoria: 'bundle',
  moneda: 'ARS',
  precio: null as TypedAmount,
  descuentoPct: '0',
  mesesPromo: '0',
  componentes: '',
}

export function PlanForm({ writes }: { writes: Writes }) {
  // The key compared here must equal the one passed to writes.run below, or the draft would not
  // notice that its own write is running.
  const draft = useDraft(BLANK, { name: 'plan-servicio', busy: writes.running === 'plan', keptAcrossViews: true })

  async function save() {
    // What remains in named (code, name, category and currency) is sent unchanged.
    const { precio, descuentoPct, mesesPromo, componentes, ...named } = draft.values
    // Nothing is sent until the amount is a number. A price of 0 passes this check.
    if (typeof precio !== 'number') return
    // A discount of "12,5" becomes 1250 basis points, and rounding removes floating-point
    // remainders. Text that is not a number, such as "seis", counts as 0. Components of " TV,,
    // Fibra ," become TV and Fibra, because flatMap drops the empty array that stands for a blank
    // part.
    const plan: NewPlan = {
      ...named,
      precioMensualCentavos: precio,
      descuentoPromoBp: Math.round((parseQuantity(descuentoPct) ?? 0) * 100),
      mesesPromo: parseQuantity(mesesPromo) ?? 0,
      componentes: componentes.split(',').flatMap((name) => name.trim() || []),
    }
    const send = () => serviciosCrmApi.guardarPlan(plan)
    if (await writes.run('plan', send, ({ nombre }) => `Plan «${nombre}» guardado en el catálogo.`)) draft.reset()
  }

  return (
    <FormCard
      title="Nuevo plan o combo"
      writes={writes}
      name="plan"
      submitLabel="Guardar plan"
      busyLabel="Guardando…"
      onSubmit={save}
    >
      <Field label="Código (ej. TRIPLE-1000)" required>
        <TextInput {...draft.field('codigo')} />
      </Field>
      <Field label="Nombre del plan" required>
        <TextInput {...draft.field('nombre')} />
      </Field>
      <Field label="Precio mensual" required>
        <AmountInput {...draft.field('precio')} currency={draft.values.moneda} allowZero />
      </Field>
      <CurrencyField {...draft.choice('moneda')} />
      <QuantityField label="Promo % (ej. 25)" fallbackQuantity={0} {...draft.field('descuentoPct')} />
      <QuantityField label="Meses de promo (ej. 6)" fallbackQuantity={0} {...draft.field('mesesPromo')} />
      <Field label="Componentes (separados por coma)" className="@sm:col-span-2">
        <TextInput {...draft.field('componentes')} />
      </Field>
    </FormCard>
  )
}
