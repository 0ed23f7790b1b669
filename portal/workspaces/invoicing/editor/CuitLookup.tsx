import { type KeyboardEvent, useState } from 'react'
import { digitsOf } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import type { Customer, Taxpayer } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'

export const VAT_CONDITION_SHORT_LABELS = new Map([
  [1, 'Responsable inscripto'],
  [6, 'Monotributo'],
  [4, 'IVA exento'],
  [5, 'Consumidor final'],
])

const CUIT_DOCUMENT = 80

const CUSTOMER_NOT_CHOSEN_MESSAGE =
  'Este cliente todavía no está en el comprobante. Buscalo y guardalo, o elegí otro arriba.'

type SuggestedCustomer = Taxpayer & { vatCondition: number }

/** Runs a step on Enter, and keeps Enter from submitting the surrounding invoice form. */
const runOnEnterKey = (step: () => unknown) => (event: KeyboardEvent) => {
  if (event.key !== 'Enter') return
  event.preventDefault()
  step()
}

export function CuitLookup({ runner, onFound }: { runner: InvoicingAction; onFound: (customer: Customer) => void }) {
  const [cuit, setCuit] = useState('')
  const [suggestion, setSuggestion] = useState<SuggestedCustomer>()
  const isComplete = digitsOf(cuit).length === 11

  async function fetchTaxpayer() {
    const { customer, suggested } = await invoicingApi.lookupCustomer(cuit)
    if (customer) onFound(customer)
    else if (suggested) setSuggestion({ ...suggested, vatCondition: suggested.vatCondition ?? 5 })
  }
  const lookUp = () => isComplete && runner.run(fetchTaxpayer, { name: 'lookup', refresh: undefined })

  function saveCustomer() {
    if (!suggestion?.name.trim()) return
    const { name, documentNumber, vatCondition, address } = suggestion
    const sheet = { name, documentType: CUIT_DOCUMENT, documentNumber, vatCondition, address, active: true }
    void runner.run(async () => onFound(await invoicingApi.saveCustomer(sheet)), { name: 'customer' })
  }

  return (
    <>
      <div className="flex flex-wrap items-start gap-2">
        <Field label="CUIT del cliente" labelClassName="sr-only" className="max-w-100 grow basis-56">
          <TextInput
            autoFocus
            // Make the input invalid while it contains a CUIT. Otherwise the invoice could be saved for the customer
            // who was chosen before.
            ref={(input) => input?.setCustomValidity(cuit.trim() && CUSTOMER_NOT_CHOSEN_MESSAGE)}
            placeholder="Ingresá los 11 dígitos del CUIT (ej. 30712345671)"
            inputMode="numeric"
            value={cuit}
            onChange={(text) => {
              setCuit(text)
              // Remove the suggestion, because it belongs to the previous CUIT.
              setSuggestion(undefined)
            }}
            onKeyDown={runOnEnterKey(lookUp)}
          />
        </Field>
        <Button disabled={!isComplete} onClick={lookUp}>
          {runner.running === 'lookup' ? 'Buscando…' : 'Buscar en ARCA'}
        </Button>
      </div>
      {suggestion && (
        <div className="grid @2xl:grid-cols-3 grid-cols-1 gap-3">
          <Field label="Razón social">
            <TextInput
              autoFocus
              placeholder="Razón social"
              value={suggestion.name}
              onChange={(name) => setSuggestion({ ...suggestion, name })}
              onKeyDown={runOnEnterKey(saveCustomer)}
            />
          </Field>
          <Field label="Condición frente al IVA">
            <Select
              value={suggestion.vatCondition}
              placeholder="IVA informado"
              onChange={({ target }) => setSuggestion({ ...suggestion, vatCondition: Number(target.value) })}
            >
              {renderOptions([...VAT_CONDITION_SHORT_LABELS])}
            </Select>
          </Field>
          <Field label="Domicilio fiscal">
            <TextInput
              placeholder="Domicilio fiscal"
              value={suggestion.address}
              onChange={(address) => setSuggestion({ ...suggestion, address })}
              onKeyDown={runOnEnterKey(saveCustomer)}
            />
          </Field>
          <Button
            disabled={!suggestion.name.trim()}
            onClick={saveCustomer}
            className="col-span-full justify-self-start"
          >
            Guardar y usar este cliente
          </Button>
        </div>
      )}
    </>
  )
}
