import type { InvoiceItem, InvoiceTax } from '#core/api/invoicing/invoiceRecords.ts'
import { centsToText, parseQuantityMicros } from '#workspaces/invoicing/invoice/amounts.ts'
import { computeInvoiceTotals } from '#workspaces/invoicing/invoice/totals.ts'
import type { Trade } from '../../company/trade/trade.ts'
import type { InvoiceLine } from '../../company/trade/transactions.ts'
import { voucherType } from '../../company/trade/vouchers.ts'

/** Returns the lines and totals that `saveInvoice` needs, from the items and taxes of a draft. */
export function computeLinesAndTotals({ products }: Trade, type: number, items: InvoiceItem[], taxes: InvoiceTax[]) {
  const totals = computeInvoiceTotals(
    items,
    items.map(({ unitPriceCents }) => centsToText(unitPriceCents)),
    taxes.map(({ amountCents }) => centsToText(amountCents)),
    voucherType(type)?.letter ?? '',
  )
  const lines = items.map(
    (item, index): InvoiceLine => ({
      product: products.find(({ id }) => id === item.productId) ?? null,
      description: item.description,
      quantity: Number(parseQuantityMicros(item.quantity)) / 1e6,
      unitCents: item.unitPriceCents,
      vatBp: item.taxType === 'taxed' ? item.vatBp : null,
      netCents: totals.lines[index]?.netCents ?? 0,
      vatCents: totals.lines[index]?.vatCents ?? 0,
    }),
  )
  const [totalCents, vatCents] = [totals.totalCents ?? 0, totals.vatCents ?? 0]
  // The books store only the net amount and the VAT, so include all other taxes in the net amount.
  const netCents = totalCents - vatCents
  return { lines, netCents, vatCents, totalCents, incomplete: totals.incomplete, details: { items, taxes, totals } }
}
