import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { trimmedText } from '#messages/cards/parts/cardValues.ts'
import { paymentCouponLines } from '../invoice/vouchers.ts'
import { ItemAndTaxList } from './ItemAndTaxList.tsx'

export function ApprovedConcepts({ invoice }: { invoice: Invoice }) {
  const currency = invoice.currency || 'ARS'
  const items = invoice.items.map((item) => ({
    ...item,
    // Use a decimal comma. With a point, a quantity of one and a half ("1.500") would look like 1500.
    quantity: String(item.quantity).replace('.', ','),
    priceCents: item.unitPriceCents,
  }))
  return (
    <section>
      <h3 className="pb-2 font-semibold text-compact">Conceptos aprobados · {currency}</h3>
      <ItemAndTaxList items={items} taxes={invoice.taxes ?? []} currency={currency} unknownVat="IVA sin informar" />
      {/* Customers pay as these texts say, so a stranger's bank account must not get into a contract unseen. */}
      <div className="wrap-anywhere grid gap-1 pt-2.5 text-compact empty:hidden">
        {paymentCouponLines(invoice.paymentCoupon).map((line) => (
          <p key={line}>{line}</p>
        ))}
        {invoice.notes && <p className="whitespace-pre-line">{trimmedText(invoice.notes)}</p>}
      </div>
    </section>
  )
}
