/*
 * Lets the user say who an invoice is for: a customer from the list, the final consumer without a
 * record, or somebody looked up by CUIT. Which of the three views is open is local state, while
 * the customer lives in the form and changes only through `form.chooseCustomer`. A lookup hands
 * its result to the form and then returns to the list view, where the details of a customer with
 * an id are shown.
 */
import { useState } from 'react'
import { isAutoFocusAllowed } from '#base/isAutoFocusAllowed.ts'
import { useFocusAfterViewChange } from '#base/lostFocus.ts'
import { joinWithDots } from '#base/text.ts'
import type { Customer } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { LABEL_CLASS } from '#kit/fields/Field.tsx'
import { CustomerPicker, UNIDENTIFIED_DOCUMENT } from '../../shared/CustomerPicker.tsx'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { FINAL_CONSUMER } from '../invoice/customers.ts'
import { Hint } from '../parts/Hint.tsx'
import { CuitLookup, VAT_CONDITION_SHORT_LABELS } from './CuitLookup.tsx'
import type { InvoiceForm } from './useInvoiceForm.ts'

type Mode = 'directory' | 'cf' | 'cuit'

const MODES: Array<{ value: Mode; label: string }> = [
  { value: 'directory', label: 'Cartera' },
  { value: 'cf', label: 'Consumidor Final' },
  { value: 'cuit', label: 'Buscar por CUIT' },
]

const BOX = 'wrap-anywhere rounded-control bg-soft px-3.5 py-2.5'

/**
 * A VAT condition without a short label still gets a neutral text, so the line never shows a bare
 * code.
 */
const describeCustomer = ({ documentNumber, vatCondition, address }: Customer) =>
  joinWithDots(
    documentNumber && `Doc. ${documentNumber}`,
    VAT_CONDITION_SHORT_LABELS.get(vatCondition) ?? 'IVA informado',
    address,
  )

export function CustomerChoice({ form }: { form: InvoiceForm }) {
  const { customer } = form.invoice
  // The customer decides the view only on the first render. One with the unidentified document
  // type and no id opens as final consumer; the same type with an id is a stored record and opens
  // in the list view.
  const [mode, setMode] = useState<Mode>(
    customer?.documentType === UNIDENTIFIED_DOCUMENT && !customer.id ? 'cf' : 'directory',
  )
  // «Cambiar» disappears together with its view and would take the focus with it. The container
  // has `tabIndex={-1}` so that it can receive focus from code without becoming a tab stop.
  const container = useFocusAfterViewChange<HTMLDivElement>(mode)

  function chooseMode(next: Mode) {
    setMode(next)
    // Only this mode chooses a customer by itself. The other two leave the present one in the form
    // until another is picked or found. The copy keeps the shared constant out of the form's
    // state.
    if (next === 'cf') form.chooseCustomer({ ...FINAL_CONSUMER })
  }

  function chooseFound(found: Customer) {
    form.chooseCustomer(found)
    setMode('directory')
  }

  // The picker shows only customers with an id, so one without a record leaves it empty. Clearing
  // the picker gives null, which the form receives as undefined.
  return (
    <div ref={container} tabIndex={-1} className="grid grid-cols-1 gap-2.5 border-b pb-4 outline-none">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <span className={LABEL_CLASS}>Cliente</span>
        <FilterChips label="Cliente" chips={MODES} value={mode} onChange={chooseMode} />
      </div>
      {mode === 'cuit' && <CuitLookup runner={form.runner} onFound={chooseFound} />}
      {mode === 'cf' && (
        <div className={`${BOX} flex items-center justify-between gap-3`}>
          <div>
            <p className="font-semibold">Consumidor Final</p>
            <Hint>Emisión directa sin crear ficha de cliente.</Hint>
          </div>
          <ActionButton type="button" onClick={() => setMode('directory')}>
            Cambiar
          </ActionButton>
        </div>
      )}
      {mode === 'directory' && (
        <div className="grid @2xl:grid-cols-2 grid-cols-1 items-start gap-x-3 @2xl:-mb-4">
          <CustomerPicker
            autoFocus={!customer?.id && isAutoFocusAllowed()}
            value={customer?.id ? customer : null}
            onChange={(picked) => form.chooseCustomer(picked ?? undefined)}
          />
          {customer?.id && (
            <div className={`${BOX} grid @2xl:min-h-20 content-center @2xl:mb-4`}>
              <p className="font-semibold">{customer.name}</p>
              <p className="text-muted text-note">{describeCustomer(customer)}</p>
            </div>
          )}
        </div>
      )}
    </div>
  )
}
