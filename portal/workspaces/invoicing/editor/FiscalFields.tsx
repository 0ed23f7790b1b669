/*
 * Renders the fiscal header of an invoice, from issuer and voucher type to dates and currency. It
 * keeps no state: values come from the form, and edits return to it as partial changes. Some edits
 * reach beyond their own field: an issuer brings further changes from `changesForChosenIssuer`, a
 * new date drops the exchange rate, and a currency goes through `form.changeInvoiceCurrency`
 * instead of `change`. The rate fields appear only for dollars.
 */
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import type { InvoiceCurrency } from '#core/api/invoicing/setupRecords.ts'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { NumberInput } from '#kit/fields/NumberInput.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { businessToday } from '#locale/calendar.ts'
import { CONCEPT_LABELS } from '../invoice/vouchers.ts'
import { changesForChosenIssuer, NO_EXCHANGE_RATE } from './dependentChanges.ts'
import { ExchangeRate } from './ExchangeRate.tsx'
import type { InvoiceForm } from './useInvoiceForm.ts'

/**
 * The keys are the values that the select hands to `changeInvoiceCurrency`, so each must be a
 * valid `InvoiceCurrency`; the cast there does not check it.
 */
const CURRENCIES = { ARS: 'Pesos argentinos (ARS)', USD: 'Dólares estadounidenses (USD)' }

export function FiscalFields({ form }: { form: InvoiceForm }) {
  const { invoice, setup, change } = form
  // An invoice without a concept is shown as 1, which also hides the service period. The default
  // is not written to the invoice until the user chooses a concept.
  const concept = invoice.concept ?? 1

  function chooseIssuer(id: string) {
    // An id that is not in the list, such as the empty placeholder, changes nothing. The present
    // invoice is passed along because the changes are worked out from it and the issuer together.
    const issuer = setup.issuers.find((issuer) => issuer.id === id)
    if (issuer) change(changesForChosenIssuer(invoice, issuer))
  }

  // Selects deliver text, so type and concept are converted to numbers. An emptied point of sale
  // arrives as undefined and is stored as null, and so is an emptied payment due date. Picking the
  // date that is already stored must do nothing, since any date change discards the exchange rate.
  // Without a stored date the field shows today. Switching to concept 1 hides the service dates,
  // but nothing here clears them.
  return (
    <div className="grid @2xl:grid-cols-[repeat(2,minmax(0,1fr))_minmax(0,1.35fr)_minmax(0,1fr)] @sm:grid-cols-2 grid-cols-1 gap-3">
      <Field label="Emisor" className="@sm:col-span-2">
        <Select
          // If the issuer of a new invoice is not in the list after a company switch, this required field is empty and
          // prevents saving. For a stored draft, the field is disabled, and `InvoiceEditor` prevents saving.
          required={Boolean(invoice.issuerId)}
          disabled={form.isOfOtherCompany}
          value={form.issuer?.id ?? ''}
          placeholder="Sin emisor"
          onChange={({ target }) => chooseIssuer(target.value)}
        >
          {renderOptions(setup.issuers.map(({ id, name, cuit }) => [id, `${name} · ${cuit}`]))}
        </Select>
      </Field>
      <Field label="Tipo de comprobante">
        <Select
          value={invoice.type ?? ''}
          placeholder="Comprobante"
          onChange={({ target }) => change({ type: Number(target.value) })}
        >
          {renderOptions(setup.types.map(({ code, name }) => [code, name]))}
        </Select>
      </Field>
      <Field label="Punto de venta" required>
        <NumberInput
          min={1}
          max={99_999}
          value={form.pointOfSale}
          onChange={(pointOfSale = null) => change({ pointOfSale })}
        />
      </Field>
      <Field label="Fecha de emisión" required>
        <DateInput
          value={invoice.date ?? businessToday()}
          onChange={({ target }) =>
            target.value !== invoice.date && change({ ...NO_EXCHANGE_RATE, date: target.value })
          }
        />
      </Field>
      <Field label="Concepto">
        <Select
          value={concept}
          onChange={({ target }) => change({ concept: Number(target.value) as Invoice['concept'] })}
        >
          {renderOptions(CONCEPT_LABELS)}
        </Select>
      </Field>
      <Field label="Moneda">
        <Select
          value={form.currency}
          onChange={({ target }) => form.changeInvoiceCurrency(target.value as InvoiceCurrency)}
        >
          {renderOptions(CURRENCIES)}
        </Select>
      </Field>
      <Field label="Vencimiento de pago">
        <DateInput value={invoice.paymentDue} onChange={({ target }) => change({ paymentDue: target.value || null })} />
      </Field>
      {concept !== 1 && (
        <>
          <Field label="Servicio desde" required>
            <DateInput value={invoice.serviceFrom} onChange={({ target }) => change({ serviceFrom: target.value })} />
          </Field>
          <Field label="Servicio hasta" required>
            <DateInput value={invoice.serviceTo} onChange={({ target }) => change({ serviceTo: target.value })} />
          </Field>
        </>
      )}
      {form.currency === 'USD' && <ExchangeRate form={form} />}
    </div>
  )
}
