/*
 * Edits the rate of pesos per dollar, either typed or fetched as the official quotation for the
 * issuer and date. The invoice holds the rate, the quotation's id and its source, and these must
 * agree: fetching sets all three at once, and typing starts from `NO_EXCHANGE_RATE` so that no
 * official source stays attached to a typed number. The id makes the input read-only, and the
 * source supplies the hint.
 */
import { useRef } from 'react'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { Button } from '#core/ui/Button.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { thousandsWarning } from '../../shared/figures.ts'
import { NO_EXCHANGE_RATE } from './dependentChanges.ts'
import type { InvoiceForm } from './useInvoiceForm.ts'

export function ExchangeRate({ form: { invoice, change, runner } }: { form: InvoiceForm }) {
  const { issuerId, date, exchangeRateId, exchangeRateSource: source, paysSameCurrency = false } = invoice
  // A fetched rate is a number and a typed one is text, so both become text here. A missing rate
  // gives an empty field, not "null".
  const rate = String(invoice.exchangeRate ?? '')
  const rateInput = useRef<HTMLInputElement>(null)
  // Warn if the user seems to have typed a thousands separator. The input has replaced a comma with a point, so check
  // the text with both.
  const warning = thousandsWarning(rate) || thousandsWarning(rate.replace('.', ','))

  function fetchOfficialRate() {
    // The button is disabled under the same condition; the check also narrows both values to
    // strings for the request.
    if (!issuerId || !date) return
    const fetchQuotation = async () => {
      const quotation = await invoicingApi.quotation(issuerId, date)
      change({ exchangeRateId: quotation.id, exchangeRate: quotation.rate, exchangeRateSource: quotation })
    }
    // The button compares `runner.running` with this name to show its progress text. If the
    // request fails, `change` is not reached and the invoice keeps its rate.
    void runner.run(fetchQuotation, { name: 'quotation', refresh: undefined })
  }

  function typeOtherRate() {
    change(NO_EXCHANGE_RATE)
    // Clearing the id removes the button that was just clicked, so the focus moves to the input,
    // where the user can type at once.
    rateInput.current?.focus()
  }

  // The input turns only the first comma into a point: "1460,25" becomes "1460.25" and fits the
  // pattern, while "1.460,25" becomes "1.460.25" and does not. In `onChange`, the typed rate must
  // follow the spread, or the reset would overwrite it.
  return (
    <div className="col-span-full grid @2xl:grid-cols-[14.5rem_minmax(0,1fr)] grid-cols-1 items-start gap-x-3 gap-y-2 border-t pt-3">
      <Field
        label="Cotización (pesos por dólar)"
        required
        hint={
          source
            ? `Cotización oficial de ARCA del ${source.quotationDate ?? ''}`
            : warning && <span className="text-warn">{warning}</span>
        }
      >
        <TextInput
          ref={rateInput}
          inputMode="decimal"
          pattern="\d+(\.\d+)?"
          title="Escribí el número sin separar los miles."
          readOnly={Boolean(exchangeRateId)}
          value={rate}
          onChange={(text) => change({ ...NO_EXCHANGE_RATE, exchangeRate: text.replace(',', '.') })}
        />
      </Field>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2 @2xl:pt-6">
        <Button disabled={!issuerId || !date} onClick={fetchOfficialRate}>
          {runner.running === 'quotation' ? 'Consultando…' : 'Usar ARCA'}
        </Button>
        <Checkbox
          label="El cliente paga en dólares"
          checked={paysSameCurrency}
          onChange={(on) => change({ paysSameCurrency: on })}
        />
        {exchangeRateId && !paysSameCurrency && (
          <Button variant="ghost" onClick={typeOtherRate} className="px-2 text-accent">
            Usar otra cotización
          </Button>
        )}
      </div>
    </div>
  )
}
