import type { Invoice, InvoiceDraft, InvoiceItem } from '#core/api/invoicing/invoiceRecords.ts'
import type { Customer, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { businessToday } from '#locale/calendar.ts'
import { defaultVoucherType } from '../invoice/vouchers.ts'

export const BLANK_ITEM: InvoiceItem = {
  description: '',
  quantity: '1',
  unitPriceCents: null,
  vatBp: null,
  taxType: 'taxed',
}

/** Until there is a customer it is taken for a registered one. */
export const blankInvoice = (issuer: Issuer | undefined, customer?: Customer): InvoiceDraft => ({
  issuerId: issuer?.id,
  customer,
  date: businessToday(),
  type: defaultVoucherType(issuer?.taxCondition, customer ? customer.vatCondition : 1),
  items: [BLANK_ITEM],
  taxes: [],
  concept: 1,
  currency: 'ARS',
})

/** The same sale again, today. Due dates, service period and exchange rate belonged to the old one. */
export function copyOfInvoice({
  issuerId,
  customer,
  type,
  concept,
  currency,
  notes,
  items,
  taxes,
}: Invoice): InvoiceDraft {
  return { issuerId, customer, type, concept, currency, notes, items, taxes, date: businessToday() }
}
