/*
 * Collects a new subscription in a draft, checks it and creates it through the API.
 * `saveSubscription` stops at the first failed check and shows its message; otherwise it hands
 * `send` to `writes.run`. The request comes first, then the draft restarts and the form closes, so
 * a failed request leaves the typed values in place.
 */
import { apiClient } from '#core/api/apiClient.ts'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { LabelSelect } from '#workspaces/shared/forms/LabelSelect.tsx'
import { type FormProps, InlineForm } from '../forms/InlineForm.tsx'
import { CATEGORIES, CURRENCIES, FREQUENCIES, INVALID_AMOUNT_MESSAGE } from '../householdLabels.ts'

/**
 * Only these two fields are handed to `restart` after a save; `BLANK` spreads them so that both
 * share the same empty values.
 */
const CLEARED_AFTER_SAVE = { name: '', amount: null as TypedAmount }
const BLANK = { ...CLEARED_AFTER_SAVE, category: 'Suscripciones', currency: 'ARS', frequency: 'mensual', day: '1' }

export function SubscriptionForm({ form, writes }: FormProps) {
  // This hook must stay above the early return for a closed form, because React needs the same
  // hooks on every render. `busy` compares with `form.openerId`, the name under which
  // `saveSubscription` runs its write, so both places must use the same one.
  const { values, field, choice, restart } = useDraft(BLANK, {
    name: form.open ? 'gasto-fijo' : undefined,
    warnOnLeave: form.open,
    busy: writes.running === form.openerId,
    keptAcrossViews: true,
  })

  function saveSubscription() {
    const { name, amount, day, ...chosen } = values
    // A day that is blank, zero or not a number becomes 1. Other numbers are kept for the range
    // check below, so 31 is accepted, while 32 and -3 are refused.
    const [title, billingDay] = [name.trim(), Number(day) || 1]
    if (!title) return writes.showError('Indicá el nombre de la suscripción.')
    // The type test rejects both an empty amount and the `invalid` marker. Zero is refused here
    // even though the field has `allowZero`.
    if (typeof amount !== 'number' || amount <= 0) return writes.showError(INVALID_AMOUNT_MESSAGE)
    if (billingDay < 1 || billingDay > 31) return writes.showError('Escribí un día del 1 al 31.')
    const send = async () => {
      await apiClient.pfCreateSubscription({ ...chosen, title, amountCents: amount, billingDay })
      restart(CLEARED_AFTER_SAVE)
      form.close()
    }
    return writes.run(form.openerId, send, undefined, 'No pudimos guardar la suscripción.')
  }

  if (!form.open) return null
  return (
    <InlineForm form={form} writes={writes} label="Nueva suscripción" onSubmit={saveSubscription}>
      <Field label="Nombre" className="col-span-2">
        <TextInput {...field('name')} placeholder="Ej. Alquiler, Netflix, Prepaga…" />
      </Field>
      <Field label="Categoría" className="col-span-2">
        <LabelSelect {...choice('category')} labels={CATEGORIES.expense} searchable={false} />
      </Field>
      <Field label="Moneda">
        <LabelSelect {...choice('currency')} labels={CURRENCIES} />
      </Field>
      <Field label="Importe">
        <AmountInput {...field('amount')} allowZero currency={values.currency} placeholder="Importe" />
      </Field>
      <Field label="Frecuencia">
        <LabelSelect {...choice('frequency')} labels={FREQUENCIES} />
      </Field>
      <Field label="Día del mes">
        <TextInput {...field('day')} inputMode="numeric" placeholder="Día" />
      </Field>
    </InlineForm>
  )
}
