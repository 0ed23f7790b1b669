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

/**
 * The same sale again, today, to the customer as he is now: who got the letter of his VAT condition gets that of the new
 * one. Due dates, service period and exchange rate belonged to the old sale.
 */
export function copyOfInvoice(source: Invoice, issuer?: Issuer, customer = source.customer): InvoiceDraft {
  const { issuerId, concept, currency, notes, items, taxes } = source
  const usualType = (buyer?: Customer) => defaultVoucherType(issuer?.taxCondition, buyer?.vatCondition)
  const type = source.type === usualType(source.customer) ? usualType(customer) : source.type
  return { issuerId, customer, type, concept, currency, notes, items, taxes, date: businessToday() }
}
