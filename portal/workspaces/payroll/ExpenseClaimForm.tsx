import { useQuery } from '@tanstack/react-query'
import { toSearchText } from '#base/text.ts'
import { addRowOnce } from '#core/api/concurrentChanges.ts'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { FormCard } from '../shared/forms/FormCard.tsx'
import { CurrencyField, LabelSelect } from '../shared/forms/LabelSelect.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { EXPENSE_CATEGORIES } from './labels.ts'
import { payrollApi } from './payrollApi.ts'
import { expenseClaimsQuery } from './queries.ts'
import type { NewClaim } from './records.ts'

const BLANK: Omit<NewClaim, 'montoCentavos'> = {
  empleadoNombre: '',
  categoria: 'viaticos',
  comprobante: '',
  descripcion: '',
  moneda: 'ARS',
  monto: '',
}

export function ExpenseClaimForm({ writes }: { writes: Writes }) {
  const displayedIds = useQuery(expenseClaimsQuery).data?.map(({ id }) => id)
  const draft = useDraft(
    { ...BLANK, cents: null as TypedAmount },
    { name: 'sueldos-gasto', busy: writes.running === 'claim', keptAcrossViews: true, relatedData: displayedIds },
  )

  async function save() {
    const { cents, ...typed } = draft.values
    if (typeof cents !== 'number') return
    const send = () =>
      addRowOnce(
        payrollApi.gastos,
        ({ montoCentavos, empleadoNombre }) =>
          montoCentavos === cents && toSearchText(empleadoNombre) === toSearchText(typed.empleadoNombre),
        draft.snapshot,
        () => payrollApi.crearGasto({ ...typed, montoCentavos: cents }),
      )
    if (await writes.run('claim', send, 'Rendición de gasto cargada.')) draft.reset()
  }

  return (
    <FormCard
      title="Nueva rendición de gasto"
      writes={writes}
      name="claim"
      submitLabel="Cargar gasto"
      busyLabel="Cargando…"
      onSubmit={save}
    >
      <Field label="Persona" required className="@sm:col-span-2">
        <TextInput {...draft.field('empleadoNombre')} />
      </Field>
      <Field label="Categoría" className="@4xl:col-span-2">
        <LabelSelect {...draft.choice('categoria')} labels={EXPENSE_CATEGORIES} />
      </Field>
      <Field label="Comprobante / Ticket" className="@4xl:col-span-2">
        <TextInput {...draft.field('comprobante')} />
      </Field>
      <CurrencyField {...draft.choice('moneda')} />
      <Field label="Importe" required>
        <AmountInput
          {...draft.field('cents')}
          currency={draft.values.moneda}
          onInput={({ currentTarget }) => draft.change({ monto: currentTarget.value })}
        />
      </Field>
    </FormCard>
  )
}
