import { useEffect, useRef, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import type { useAction } from '#kit/actions/useAction.ts'
import { formatDate } from '#locale/formatDates.ts'
import { ApprovedConcepts } from './ApprovedConcepts.tsx'
import { type BaseInvoiceFilter, BaseInvoicePicker, matchesCustomerAndIssuer } from './BaseInvoicePicker.tsx'
import { formatInvoiceTotal } from './baseInvoices.ts'

type Props = BaseInvoiceFilter & {
  base: Invoice | undefined
  /** The action that fetches the chosen invoice. */
  fetchAction: ReturnType<typeof useAction>
  disabled: boolean
  /** Whether to focus the heading, because the button that has opened the form was removed. */
  takesFocus?: boolean
  onChange: (base: Invoice) => void
}

/** Shows the invoice that a contract or a schedule repeats, and lets the user choose another one. */
export function BaseInvoice({ base, parties, canBeBase, fetchAction, disabled, takesFocus, onChange }: Props) {
  // Whether the user has opened or closed the list of invoices. Before the first click, it is open if there is no base
  // invoice. Do not use `!base` as the initial state: a restored form gets its invoice only after the first render.
  const [chosenOpen, setOpen] = useState<boolean>()
  const open = chosenOpen ?? !base
  const heading = useRef<HTMLParagraphElement>(null)
  useEffect(() => {
    if (takesFocus) heading.current?.focus()
  }, [takesFocus])

  const pick = (id: string) =>
    fetchAction.run(async () => {
      const invoice = await invoicingApi.get(id)
      if (!matchesCustomerAndIssuer(invoice, parties)) throw new Error('Elegí una factura del mismo cliente y emisor.')
      onChange(invoice)
      setOpen(false)
      heading.current?.focus()
    })

  return (
    <div className="grid grid-cols-1 content-start gap-3">
      <div className="flex items-center justify-between gap-3">
        <div className="wrap-anywhere min-w-0">
          <p ref={heading} tabIndex={-1} className="font-semibold outline-none">
            {base?.customer?.name || 'Factura de base'}
          </p>
          <p className="text-muted text-note">
            {base
              ? joinWithDots(formatDate(base.date), formatInvoiceTotal(base))
              : 'Elegí un comprobante con conceptos e importes revisados.'}
          </p>
        </div>
        <ActionButton type="button" aria-expanded={open} disabled={disabled} onClick={() => setOpen(!open)}>
          {open && base ? 'Cerrar selección' : 'Elegir factura'}
        </ActionButton>
      </div>
      <ActionLine error={fetchAction.error} />
      {open && <BaseInvoicePicker parties={parties} canBeBase={canBeBase} disabled={disabled} onPick={pick} />}
      {base && (
        <>
          <ApprovedConcepts invoice={base} />
          <p className="figures text-right font-semibold">{`Total por período: ${formatInvoiceTotal(base)}`}</p>
        </>
      )}
    </div>
  )
}
