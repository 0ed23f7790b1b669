/*
 * Renders the form for a new acquirer contract. The typed text lives in `draft`, owned by the hook
 * that also supplies `save`, so it outlasts this component; only the flag for showing errors is
 * local. On submit, `parseContract` converts the text to a contract in basis points and whole
 * days, and `save` then closes the form if the write succeeds.
 */
import { type SubmitEvent, useState } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { closeFormOnEscape } from '../../shared/forms/closeFormOnEscape.ts'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { parseContract, parseNonNegativeNumber, paymentMediaLabels } from './contractTerms.ts'
import type { FeeContractActions } from './useFeeContractActions.ts'

export function ContractForm({ contracts: { draft, writes, save, setFormOpen } }: { contracts: FeeContractActions }) {
  const t = useReconciliationTexts()
  // Number errors stay hidden until the first submit. After that they follow the typed text,
  // because the fields are checked during rendering.
  const [wasSubmitted, setWasSubmitted] = useState(false)
  const invalidNumberMessage = t.pair(
    'Escribí solo el número, por ejemplo 1,80. Puede ser 0.',
    'Enter only the number, for example 1.80. It can be 0.',
  )
  const notes = t.pair('Notas del acuerdo comercial (opcional)', 'Agreement notes (optional)')
  // The names are keys of the draft values, and `as const` keeps them as literal types so that
  // `draft.values[name]` is accepted. The last text of an entry is a placeholder, not a value.
  const figures = [
    ['fee', t.pair('Arancel pactado (%)', 'Contractual fee (%)'), '1.80'],
    ['vat', t.pair('IVA s/arancel (%)', 'VAT on fee (%)'), t.pair('0 o 21', '0 or 21')],
    ['term', t.pair('Plazo SLA (días hábiles)', 'SLA (business days)'), '2'],
    ['tolerance', t.pair('Tolerancia (%)', 'Tolerance (%)'), '0.05'],
  ] as const

  function submit(event: SubmitEvent) {
    event.preventDefault()
    setWasSubmitted(true)
    // Yields undefined if a number is invalid, for example "-1" or "2 %", so nothing is sent and
    // the field shows its error. A fee of "1,80" becomes 180 basis points. The platform is tested
    // after trimming, so spaces alone do not count as a name.
    const contract = parseContract(draft.values)
    if (contract?.plataforma) void save(contract)
  }

  return (
    <form
      onSubmit={submit}
      onKeyDown={closeFormOnEscape(() => setFormOpen(false))}
      className="grid @2xl:grid-cols-4 grid-cols-2 items-start gap-3 rounded-control bg-soft p-3"
    >
      <Field label={t.pair('Plataforma / Adquirente', 'Platform / Acquirer')} className="col-span-2">
        <TextInput autoFocus placeholder="payway, mercadopago, fiserv…" {...draft.field('platform')} />
      </Field>
      <Field label={t.pair('Medio de pago', 'Payment method')} className="col-span-2">
        <LabelSelect labels={paymentMediaLabels(t)} {...draft.choice('medium')} />
      </Field>
      {figures.map(([name, label, placeholder]) => (
        <Field
          key={name}
          label={label}
          error={wasSubmitted && parseNonNegativeNumber(draft.values[name]) === undefined && invalidNumberMessage}
          className="@max-md:col-span-2"
        >
          <TextInput inputMode="decimal" placeholder={placeholder} {...draft.field(name)} />
        </Field>
      ))}
      <TextInput
        aria-label={notes}
        placeholder={notes}
        {...draft.field('notes')}
        className="@2xl:col-span-3 col-span-2"
      />
      <WriteButton
        type="submit"
        variant="dark"
        writes={writes}
        name="save"
        busyLabel={t.pair('Guardando…', 'Saving…')}
        disabled={!draft.values.platform.trim()}
        className="@max-2xl:col-span-2"
      >
        {t.pair('Guardar contrato', 'Save contract')}
      </WriteButton>
    </form>
  )
}
