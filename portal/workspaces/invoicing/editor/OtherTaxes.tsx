/*
 * Edits the list of additional taxes of the invoice. The taxes themselves live in the shared
 * invoice, and each edit replaces the whole array through `change`. Local state covers only the
 * presentation: which row to focus, and whether the browser has rejected a field. The section
 * starts open if the invoice already has taxes.
 */
import { useRef, useState } from 'react'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { NumberInput } from '#kit/fields/NumberInput.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { EDITOR_TAX_KINDS } from '../invoice/vouchers.ts'
import { CollapsibleSection } from '../parts/CollapsibleSection.tsx'
import { INCOMPLETE_TAX_MESSAGE, isTaxIncomplete, type TypedTax, toTypedTax } from './typedInvoice.ts'
import type { InvoiceForm } from './useInvoiceForm.ts'

/**
 * The amounts and the rate start as null and not as 0, because zero is a value that the user may
 * enter on purpose.
 */
const BLANK_TAX = { id: 99, description: '', baseCents: null, amountCents: null, rateBp: null }

export function OtherTaxes({ form: { invoice, currency, change } }: { form: InvoiceForm }) {
  const { taxes } = invoice
  // Only a row added here gets the focus at mount; taxes that came with the draft do not.
  const [addedKey, setAdded] = useState<number>()
  // Set when the browser finds an invalid field in a row, for example on an attempt to submit.
  // Until then, a row that is still being filled in causes no warning.
  const [hasInvalidField, setHasInvalidField] = useState(false)
  const addButton = useRef<HTMLButtonElement>(null)
  // Finds the row by object identity, so `tax` must come from the `taxes` of the current render.
  // The copy keeps its key, so the inputs stay mounted and do not lose the focus while typing.
  const changeTax = (tax: TypedTax, fields: Partial<TypedTax>) =>
    change({ taxes: taxes.map((other) => (other === tax ? { ...tax, ...fields } : other)) })

  function addTax() {
    const tax = toTypedTax(BLANK_TAX)
    change({ taxes: [...taxes, tax] })
    setAdded(tax.key)
    // Without this, an earlier failed attempt would make the new, still blank row raise the alert
    // at once.
    setHasInvalidField(false)
  }

  function remove(tax: TypedTax) {
    change({ taxes: taxes.filter((other) => other !== tax) })
    // The clicked button disappears with its row, so the focus moves to a button that remains.
    // `preventScroll` keeps the page from jumping there.
    addButton.current?.focus({ preventScroll: true })
  }

  // The `invalid` event does not bubble, so each row listens in the capture phase to hear it from
  // its inputs. The warning needs both the flag and an incomplete tax, so it goes away once the
  // last such row is completed or removed.
  return (
    <CollapsibleSection
      startsOpen={taxes.length > 0}
      summary={<>Otros impuestos y percepciones {taxes.length > 0 && <Pill>{taxes.length}</Pill>}</>}
    >
      {hasInvalidField && taxes.some(isTaxIncomplete) && <Warning role="alert">{INCOMPLETE_TAX_MESSAGE}</Warning>}
      {taxes.map((tax) => (
        <div
          key={tax.key}
          onInvalidCapture={() => setHasInvalidField(true)}
          className="grid @min-[45rem]:grid-cols-[7rem_minmax(0,1fr)_8.5rem_8rem_5.75rem_auto] grid-cols-2 items-start gap-2 border-b pb-3"
        >
          <Field label="Tipo">
            <Select
              value={tax.id}
              placeholder="Otro"
              onChange={({ target }) => changeTax(tax, { id: Number(target.value) })}
            >
              {renderOptions(EDITOR_TAX_KINDS)}
            </Select>
          </Field>
          <Field label="Nombre del impuesto" required labelClassName="whitespace-nowrap">
            <TextInput
              autoFocus={tax.key === addedKey}
              value={tax.description}
              onChange={(description) => changeTax(tax, { description })}
            />
          </Field>
          <Field label="Base imponible" required>
            <AmountInput allowZero currency={currency} value={tax.base} onChange={(base) => changeTax(tax, { base })} />
          </Field>
          <Field label="Importe" required>
            <AmountInput
              allowZero
              currency={currency}
              value={tax.amount}
              onChange={(amount) => changeTax(tax, { amount })}
            />
          </Field>
          <Field label="Alícuota (%)" required>
            <NumberInput min={0} decimals={2} value={tax.rate} onChange={(rate) => changeTax(tax, { rate })} />
          </Field>
          <Button variant="ghost" onClick={() => remove(tax)} className="mt-6 justify-self-end px-2 text-muted">
            Quitar
          </Button>
        </div>
      ))}
      <ActionButton ref={addButton} type="button" onClick={addTax} className="justify-self-start">
        <PlusIcon />
        Agregar percepción o impuesto
      </ActionButton>
    </CollapsibleSection>
  )
}
