/*
 * Lays out the inputs of a movement draft that the caller owns; it keeps no state itself. `field`
 * and `choice` bind each input to a key of the draft, and the edited values come back through
 * `draft.values`. The kind selects the list of categories, and together with the payment method it
 * decides whether the instalment and card fields appear.
 */
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { NumberInput } from '#kit/fields/NumberInput.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { useDraft } from '#kit/fields/useDraft.ts'
import { formatCentsForInput } from '#locale/formatNumbers.ts'
import { ViewSwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import { LabelSelect } from '#workspaces/shared/forms/LabelSelect.tsx'
import { CATEGORIES, CURRENCIES, createLabelsFromValues, PAYMENT_METHOD_OPTIONS } from '../householdLabels.ts'
import { FIRST_CATEGORY, isCardPurchase, type MovementDraft } from './movementDraft.ts'

/**
 * `pageCurrency` only adds an option to the list; the selected currency is the one in the draft. A
 * page in CLP gets a fourth option, while one in USD gets no duplicate, because the key already
 * exists.
 */
type Props = { draft: ReturnType<typeof useDraft<MovementDraft>>; pageCurrency: string }

/**
 * Switching the kind must also set the category, because the two kinds have separate lists:
 * "Alimentación" is not an option for an income, so it becomes "Sueldo". The names "description"
 * and "amount" are what `MovementDrawer` looks for to focus a field with an error, so change them
 * in both places.
 */
export function MovementFields({ draft, pageCurrency }: Props) {
  // Hiding the card fields does not reset them. An instalment count typed earlier returns with the
  // fields, and `toMovementBody` sends 1 in the meantime.
  const { values, field, choice, change } = draft
  // Outside Argentina, the page's currency may be missing from the fixed list, so add it.
  const currencies = { ...CURRENCIES, ...createLabelsFromValues(pageCurrency, values.currency) }
  return (
    <>
      <div className="col-span-2">
        <ViewSwitch
          label="Tipo de movimiento"
          views={[
            { value: 'expense', label: 'Gasto' },
            { value: 'income', label: 'Ingreso' },
          ]}
          value={values.kind}
          onChange={(kind) => change({ kind, category: FIRST_CATEGORY[kind] })}
        />
      </div>
      <Field label="Descripción" className="col-span-2">
        <TextInput {...field('title')} name="description" autoFocus placeholder="Ej. Supermercado, Sueldo, Notebook…" />
      </Field>
      <Field label="Moneda">
        <LabelSelect {...choice('currency')} labels={currencies} />
      </Field>
      <Field label="Importe total">
        <AmountInput
          {...field('amount')}
          name="amount"
          allowZero
          currency={values.currency}
          placeholder={formatCentsForInput(0)}
        />
      </Field>
      <Field label="Fecha">
        <DateInput {...choice('date')} />
      </Field>
      <Field label="Categoría">
        <LabelSelect {...choice('category')} labels={CATEGORIES[values.kind]} searchable={false} />
      </Field>
      <Field label="Medio de pago" className="col-span-2">
        <LabelSelect {...choice('paymentMethod')} labels={PAYMENT_METHOD_OPTIONS} />
      </Field>
      {isCardPurchase(values) && (
        <>
          <Field label="Cuotas">
            {/* Set no `min`, because it would block the form at 0, which is treated as a single payment. */}
            <NumberInput {...field('instalments')} max={48} />
          </Field>
          <Field label="Tarjeta (opcional)">
            <TextInput {...field('cardName')} placeholder="Visa Galicia, Amex…" />
          </Field>
        </>
      )}
      <Field label="Notas (opcional)" className="col-span-2">
        <TextInput {...field('notes')} />
      </Field>
    </>
  )
}
