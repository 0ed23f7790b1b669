/*
 * Shows a summary of the voucher while the user types: the parties, the subtotals, the estimated
 * total and what is still missing. It changes nothing itself. The values come from `form`, the
 * amounts from the totals that the editor has computed, and the buttons at the bottom from the
 * caller as `children`.
 */
import type { ReactNode } from 'react'
import { joinWithDots } from '#base/text.ts'
import type { InvoiceTotals } from '#core/api/invoicing/invoiceRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { businessToday } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { formatCurrencyWithRate, formatPointOfSale, formatRate } from '../invoice/vouchers.ts'
import { LabeledValue, TotalRow } from '../parts/LabeledValue.tsx'
import { LetterSquare } from '../parts/VoucherHeading.tsx'
import { listMissingFields } from './typedInvoice.ts'
import type { InvoiceForm } from './useInvoiceForm.ts'

/**
 * Keeps the card short for a nearly empty draft. As the user completes the first points, later
 * ones move up into the list.
 */
const MAX_MISSING_SHOWN = 4

/**
 * Returns the label and amount of each row above the total. The labels also serve as React keys,
 * so no two rows may share one.
 */
function listSubtotals(totals: InvoiceTotals, voucherLetter: string): Array<readonly [string, number | null]> {
  const groups = totals.vatGroups.map(({ bp, amountCents }) => [`IVA ${formatRate(bp)}`, amountCents] as const)
  const others = { Exento: totals.exemptCents, 'No gravado': totals.untaxedCents, 'Otros impuestos': totals.taxCents }
  // The net amount always comes first. Without VAT groups, a single "IVA" row takes their place,
  // except for the letter C, which gets none. The remaining amounts appear only above zero. For
  // example, letter B with no groups and 5000 exempt cents gives "Neto gravado", "IVA" and
  // "Exento"; letter C with the same amounts gives just the first and the last.
  return [
    ['Neto gravado', totals.netCents],
    ...(groups.length || voucherLetter === 'C' ? groups : [['IVA', totals.vatCents] as const]),
    ...Object.entries(others).filter(([, cents]) => cents > 0),
  ]
}

export function LivePreview({
  form,
  totals,
  children,
}: {
  form: InvoiceForm
  totals: InvoiceTotals
  /**
   * Rendered inside the form of the editor, so a submit button among them saves the draft.
   */
  children: ReactNode
}) {
  const { invoice, issuer, voucher, currency } = form
  const { customer, secondPaymentDue, secondDue } = invoice
  // Feeds only the warning below. It does not disable any button.
  const missing = listMissingFields(invoice, voucher.letter).slice(0, MAX_MISSING_SHOWN)
  // A missing invoice date is shown as today. The second due amount appears only together with its
  // date, and the date stands alone if no amount was typed. The total sits in an `output` element,
  // which is a live region, so screen readers can announce its changes.
  return (
    <Card role="region" aria-label="Vista previa en vivo" className="@5xl:sticky top-3 grid grid-cols-1 gap-3.5 p-4.5">
      <div className="flex items-start justify-between gap-3">
        <div className="grid justify-items-start gap-0.5">
          <p className="text-caption text-muted">Vista previa en vivo</p>
          <h2 className="text-heading">{voucher.name}</h2>
          <p className="figures text-muted text-note">
            {`PV ${formatPointOfSale(form.pointOfSale)} · ${formatDate(invoice.date ?? businessToday())}`}
          </p>
        </div>
        <LetterSquare letter={voucher.letter} className="size-14 text-display" />
      </div>
      <dl className="grid gap-2 border-t pt-3.5">
        <LabeledValue label="Emisor">{issuer?.name ?? 'Sin emisor'}</LabeledValue>
        <LabeledValue label="Cliente">
          {customer?.name || <span className="text-warn">Sin seleccionar</span>}
        </LabeledValue>
        <LabeledValue label="Moneda">{formatCurrencyWithRate(invoice)}</LabeledValue>
      </dl>
      <dl className="grid gap-1.5 border-t pt-3.5 text-compact">
        {listSubtotals(totals, voucher.letter).map(([label, cents]) => (
          <TotalRow key={label} label={label}>
            {formatCents(cents, currency)}
          </TotalRow>
        ))}
      </dl>
      <div className="border-t pt-3.5 text-right">
        <p className="text-caption text-muted">Total estimado</p>
        <output aria-label="Total estimado" className="figures block whitespace-nowrap text-figure">
          {formatCents(totals.totalCents, currency, 'Pendiente')}
        </output>
        {secondPaymentDue && (
          <p className="figures text-muted text-note">
            {joinWithDots(
              `2° vto. ${formatDate(secondPaymentDue)}`,
              typeof secondDue === 'number' && formatCents(secondDue, currency),
            )}
          </p>
        )}
      </div>
      {missing.length > 0 && <Warning points={missing}>Falta completar:</Warning>}
      <div className="grid gap-1.5">{children}</div>
    </Card>
  )
}
