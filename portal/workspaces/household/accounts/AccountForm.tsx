/*
 * Adds an account through a form inside a card. The component itself stays mounted and returns
 * null while the form is closed, which is how the draft outlives the form. Submitting calls
 * `saveAccount`, which checks the values and sends them with `writes.run` under `form.openerId`,
 * the name that also marks the draft as busy.
 */
import { apiClient } from '#core/api/apiClient.ts'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { useDraft } from '#kit/fields/useDraft.ts'
import { LabelSelect } from '#workspaces/shared/forms/LabelSelect.tsx'
import { type FormProps, InlineForm } from '../forms/InlineForm.tsx'
import { ACCOUNT_KINDS, CURRENCIES } from '../householdLabels.ts'

/**
 * `kind` and `currency` are left out, so after saving a bank account in USD the next one starts
 * with the same two choices.
 */
const CLEARED_AFTER_SAVE = { name: '', balance: null as TypedAmount }

export function AccountForm({ form, writes }: FormProps) {
  const { values, field, choice, restart } = useDraft(
    { ...CLEARED_AFTER_SAVE, kind: 'banco', currency: 'ARS' },
    {
      name: form.open ? 'cuenta-personal' : undefined,
      warnOnLeave: form.open,
      busy: writes.running === form.openerId,
      keptAcrossViews: true,
    },
  )

  // A name made only of spaces is refused, because it is trimmed before the check. An empty
  // balance is null and is sent as 0.
  function saveAccount() {
    const { balance, kind, currency } = values
    const name = values.name.trim()
    if (!name) return writes.showError('Indicá el nombre de la cuenta.')
    if (balance === 'invalid') return
    // Clearing and closing come after the `await`, so a failed request leaves the form open with
    // its text.
    const send = async () => {
      await apiClient.pfUpsertAccount({ name, kind, balanceCents: balance ?? 0, currency })
      restart(CLEARED_AFTER_SAVE)
      form.close()
    }
    return writes.run(form.openerId, send, undefined, 'No pudimos guardar la cuenta.')
  }

  if (!form.open) return null
  return (
    <InlineForm form={form} writes={writes} label="Agregar cuenta" submitLabel="Guardar cuenta" onSubmit={saveAccount}>
      <Field label="Nombre" className="@max-2xl:col-span-2">
        <TextInput {...field('name')} placeholder="Ej. Caja de ahorro USD, MP, Efectivo…" />
      </Field>
      <Field label="Tipo">
        <LabelSelect {...choice('kind')} labels={ACCOUNT_KINDS} />
      </Field>
      <Field label="Moneda">
        <LabelSelect {...choice('currency')} labels={CURRENCIES} />
      </Field>
      <Field label="Saldo" className="@max-2xl:col-span-2">
        <AmountInput
          {...field('balance')}
          allowZero
          allowNegative
          inputMode="text"
          currency={values.currency}
          placeholder="Saldo actual"
        />
      </Field>
    </InlineForm>
  )
}
