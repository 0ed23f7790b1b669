/*
 * Edits the first and last day of the billed service, and offers whole months as a shortcut while
 * both dates are empty. A click on a suggestion fills both fields through one `change`, after
 * which the suggestions disappear.
 */
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { addMonths, businessToday, monthOf, monthRange } from '#locale/calendar.ts'
import { createDateFormatter } from '#locale/months.ts'
import { Suggestion } from '../parts/Suggestion.tsx'
import type { InvoiceForm } from './useInvoiceForm.ts'

const formatMonthName = createDateFormatter('es', { month: 'long' })

/**
 * The service period. It suggests the previous and the current month, because services are usually billed by the month.
 */
export function ServicePeriod({ form: { invoice, change } }: { form: InvoiceForm }) {
  const { serviceFrom, serviceTo, date } = invoice
  // Based on the date of the invoice, not on today: an invoice dated in March suggests February
  // and March. An empty date falls back to today.
  const month = monthOf(date || businessToday())
  return (
    <>
      <Field
        label="Servicio desde"
        required
        hint={
          !serviceFrom &&
          !serviceTo && (
            <span className="flex flex-wrap gap-x-3 gap-y-1">
              {[addMonths(month, -1), month].map((suggested) => {
                // Both ends are set together, so the period never holds just one date of the
                // suggested month.
                const { desde, hasta } = monthRange(suggested)
                return (
                  <Suggestion key={suggested} onClick={() => change({ serviceFrom: desde, serviceTo: hasta })}>
                    Todo {formatMonthName(suggested)}
                  </Suggestion>
                )
              })}
            </span>
          )
        }
      >
        <DateInput value={serviceFrom} onChange={({ target }) => change({ serviceFrom: target.value })} />
      </Field>
      <Field label="Servicio hasta" required>
        <DateInput value={serviceTo} onChange={({ target }) => change({ serviceTo: target.value })} />
      </Field>
    </>
  )
}
