/*
 * Lists the invoice lines under shared column headings and lets the user add more. Whatever is
 * equal for all lines is gathered once in `useCommonLineProps`, while each row gets its own line
 * and its subtotal. Edits inside a row go through `form.changeLine`, whereas adding a line
 * replaces the whole array through `form.change`. The other taxes follow below the list.
 */
import { useMemo, useState } from 'react'
import type { InvoiceTotals } from '#core/api/invoicing/invoiceRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { createVatChoices } from '../invoice/vatChoice.ts'
import { FCE_NOTE_TYPES } from '../invoice/vouchers.ts'
import { type CommonLineProps, InvoiceItemRow, LINE_COLUMNS } from './InvoiceItemRow.tsx'
import { BLANK_ITEM } from './newInvoice.ts'
import { OtherTaxes } from './OtherTaxes.tsx'
import { toTypedLine } from './typedInvoice.ts'
import type { InvoiceForm } from './useInvoiceForm.ts'

/**
 * Builds the props shared by all rows and keeps the same object until one of its inputs changes,
 * which the memoized rows depend on.
 */
function useCommonLineProps({
  setup: { products, vat },
  invoice,
  currency,
  voucher: { letter },
}: InvoiceForm): CommonLineProps {
  // Reduced to a boolean outside the memo, so that the memo need not depend on `invoice`, which
  // changes as the user types.
  const fromOrder = Boolean(invoice.sourceOrderId)
  return useMemo(() => {
    // A product without a currency counts as ARS: it is offered in an invoice in ARS and left out
    // in any other currency.
    const catalogue = products.filter((product) => product.active && (product.currency || 'ARS') === currency)
    return {
      letter,
      currency,
      fromOrder,
      catalogue,
      productOptions: renderOptions([
        ['', 'Elegir del catálogo (opcional)…'],
        // Show the product code, because products with the same name may have different prices.
        ...catalogue.map(({ id = '', sku, name }) => [id, sku ? `${sku} — ${name}` : name] as const),
      ]),
      vatOptions: renderOptions(createVatChoices(vat, letter === 'C' ? 'No discrimina' : 'Elegir IVA')),
    }
  }, [products, vat, currency, letter, fromOrder])
}

export function InvoiceLines({ form, totals }: { form: InvoiceForm; totals: InvoiceTotals }) {
  const { invoice, change } = form
  const { lines } = invoice
  const rules = useCommonLineProps(form)
  // Stays undefined until the user adds a line, so the lines of an opened draft do not take the
  // focus.
  const [addedKey, setAdded] = useState<number>()

  function addLine() {
    // The key has to be known here to mark the new row. Both updates happen in the same click, so
    // the row already mounts with `isNew` set, as `autoFocus` requires.
    const line = toTypedLine(BLANK_ITEM)
    change({ lines: [...lines, line] })
    setAdded(line.key)
  }

  // Subtotals are matched to lines by index, so `totals.lines` must keep the order of `lines`.
  // React keys use `line.key` instead, because with an index the inputs would move to the wrong
  // line after a removal. A missing voucher type is looked up as 0.
  return (
    <TitledCard
      title={`Conceptos (${lines.length})`}
      action={
        <ActionButton type="button" onClick={addLine}>
          <PlusIcon />
          Agregar ítem
        </ActionButton>
      }
    >
      <div
        aria-hidden="true"
        className={`@4xl:grid hidden gap-x-2 px-4.5 pb-2 text-caption *:px-3 text-muted ${LINE_COLUMNS}`}
      >
        <span>Descripción / Producto</span>
        <span className="text-right">Cant.</span>
        <span className="text-right">Precio</span>
        <span>IVA</span>
        <span className="text-right">Desc. %</span>
        <span className="-mr-3 text-right">Subtotal</span>
      </div>
      <ol>
        {lines.map((line, index) => (
          <InvoiceItemRow
            key={line.key}
            line={line}
            rules={rules}
            totalCents={totals.lines[index]?.totalCents}
            isNew={line.key === addedKey}
            isOnly={lines.length === 1}
            onChange={form.changeLine}
          />
        ))}
      </ol>
      <div className="grid grid-cols-1 gap-3.5 border-t px-4.5 pt-3 pb-4">
        {FCE_NOTE_TYPES.includes(invoice.type ?? 0) && (
          <Checkbox
            label="Esta nota anula la factura de crédito original"
            checked={Boolean(invoice.fceAnnulment)}
            onChange={(fceAnnulment) => change({ fceAnnulment })}
          />
        )}
        <OtherTaxes form={form} />
      </div>
    </TitledCard>
  )
}
