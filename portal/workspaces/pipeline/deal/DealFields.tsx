/*
 * Draws the fields of a deal on top of the draft that the drawer owns. It keeps no state itself:
 * edits go into `draft`, from which the drawer builds the request when saving. Some fields depend
 * on others: a chosen customer hides the prospect's name, a new stage sets the probability, the
 * amount field receives the currency, and the reason for a loss appears only in the stage `lost`.
 */
import type { CrmStage } from '#core/api/crm.ts'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field, LABEL_CLASS } from '#kit/fields/Field.tsx'
import { NumberInput } from '#kit/fields/NumberInput.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextArea, TextInput } from '#kit/fields/TextInput.tsx'
import type { useDraft } from '#kit/fields/useDraft.ts'
import { formatCentsForInput } from '#locale/formatNumbers.ts'
import { CustomerPicker } from '#workspaces/shared/CustomerPicker.tsx'
import { CRM_STAGES, stageOf } from '#workspaces/shared/crm.ts'
import { includeChosenValue } from '../pipelineRules.ts'
import type { DealDraft } from './dealDraft.ts'

/**
 * The currencies offered for a deal. One stored in another currency still shows it, because
 * `includeChosenValue` appends it: with 'BRL' the options are ARS, USD, EUR and BRL.
 */
const CURRENCIES = ['ARS', 'USD', 'EUR']
/**
 * The fields stand in a grid of six columns, so two half-width fields fill a row, as do the
 * currency and the amount with 2 + 4 columns.
 */
const [FULL_WIDTH, HALF_WIDTH] = ['col-span-6', 'col-span-3']
/**
 * Users who may not edit see the deal only in these disabled fields. Do not fade them, and hide placeholders, which
 * could be mistaken for values.
 */
const LEGIBLE_WHEN_DISABLED =
  'disabled:**:opacity-100! disabled:[&_.field]:bg-soft disabled:**:placeholder:text-transparent'

/**
 * `disabled` is set both for users who may not edit and during a write. `isNew` only puts the
 * focus in the title.
 */
type Props = { draft: ReturnType<typeof useDraft<DealDraft>>; disabled: boolean; isNew: boolean }

/**
 * Choosing a customer also copies the name into `prospect`. After choosing 'Norte' and clearing
 * the picker again, `customer?.name` is undefined, so `prospect` stays 'Norte' and reappears as
 * editable text without the link to the customer.
 */
export function DealFields({ draft, disabled, isNew }: Props) {
  // `field` and `choice` bind an input to a single value. `change` is used where one action must
  // set two values together.
  const { values, field, choice, change } = draft
  // A new stage replaces the probability, even one that the user typed, with the default of that
  // stage. Both go into one `change`, so that the draft does not pair the new stage with the old
  // percentage. Choosing the current stage again does nothing and keeps a typed probability.
  const chooseStage = (stage: CrmStage) =>
    stage !== values.stage && change({ stage, probability: stageOf(stage).probability })

  return (
    <fieldset disabled={disabled} className={`grid min-w-0 grid-cols-6 gap-x-3 gap-y-4 ${LEGIBLE_WHEN_DISABLED}`}>
      <Field label="Título de la oportunidad" className={FULL_WIDTH}>
        <TextInput {...field('title')} autoFocus={isNew} placeholder="Ej. Implementación anual ERP" />
      </Field>
      {/* The picker ends with a line for messages. While this line is empty, it serves as part of the space before the
          next field. */}
      <fieldset className={`${FULL_WIDTH} -mb-2 has-[[role=alert]]:mb-0 min-w-0`}>
        <legend className={`${LABEL_CLASS} mb-1.5`}>Cliente vinculado (opcional)</legend>
        <CustomerPicker
          value={values.customer}
          disabled={disabled}
          onChange={(customer) => change({ customer, prospect: customer?.name ?? values.prospect })}
        />
      </fieldset>
      {!values.customer && (
        <Field label="Nombre del prospecto (si aún no es cliente)" className={FULL_WIDTH}>
          <TextInput {...field('prospect')} placeholder="Ej. Distribuidora Norte S.A." />
        </Field>
      )}
      <Field label="Etapa" className={HALF_WIDTH}>
        <Select value={values.stage} onChange={({ target }) => chooseStage(target.value as CrmStage)}>
          {renderOptions(CRM_STAGES.map(({ id, label }) => [id, label]))}
        </Select>
      </Field>
      <Field label="Probabilidad (%)" className={HALF_WIDTH}>
        {/* Set no `min` and `max`. They would block the form, but wrong values are corrected when saving. */}
        <NumberInput {...field('probability')} decimals={2} />
      </Field>
      <Field label="Moneda" className="col-span-2">
        <Select {...choice('currency')}>
          {renderOptions(includeChosenValue(CURRENCIES, values.currency).map((code) => [code, code]))}
        </Select>
      </Field>
      <Field label="Importe estimado" className="col-span-4">
        <AmountInput {...field('amount')} allowZero currency={values.currency} placeholder={formatCentsForInput(0)} />
      </Field>
      <Field label="Fecha estimada de cierre" className={HALF_WIDTH}>
        <DateInput {...choice('expectedClose')} />
      </Field>
      <Field label="Responsable" className={HALF_WIDTH}>
        <TextInput {...field('owner')} placeholder="Ej. Martín" />
      </Field>
      <Field label="Origen / Canal" className={FULL_WIDTH}>
        <TextInput {...field('source')} placeholder="Referido, Web, WhatsApp, Evento…" />
      </Field>
      {values.stage === 'lost' && (
        <Field label="Motivo de pérdida" className={FULL_WIDTH}>
          <TextInput {...field('lostReason')} placeholder="Precio, competencia, timing…" />
        </Field>
      )}
      <Field label="Notas" className={FULL_WIDTH}>
        <TextArea {...field('notes')} />
      </Field>
    </fieldset>
  )
}
