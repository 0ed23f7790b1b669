import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { ConceptList } from './ConceptList.tsx'

export function ApprovedConcepts({ invoice }: { invoice: Invoice }) {
  const currency = invoice.currency || 'ARS'
  const items = invoice.items.map((item) => ({
    ...item,
    // With a point, one and a half kilos ("1.500") would read as a thousand and a half.
    quantity: String(item.quantity).replace('.', ','),
    priceCents: item.unitPriceCents,
  }))
  return (
    <section>
      <h3 className="pb-2 font-semibold text-compact">Conceptos aprobados · {currency}</h3>
      <ConceptList items={items} taxes={invoice.taxes ?? []} currency={currency} unknownVat="IVA sin informar" />
    </section>
  )
}
