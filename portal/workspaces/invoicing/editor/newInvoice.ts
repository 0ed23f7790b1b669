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

/**
 * Returns a new invoice. Without a customer, its voucher type is the one for customers who are registered taxpayers.
 */
export const createBlankInvoice = (issuer: Issuer | undefined, customer?: Customer): InvoiceDraft => ({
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
 * Returns a copy of an invoice with the date of today. Due dates, service period and exchange rate belong to the old
 * sale and are not copied.
 */
export function copyInvoice(source: Invoice): InvoiceDraft {
  const { issuerId, customer, type, concept, currency, notes, items, taxes } = source
  return { issuerId, customer, type, concept, currency, notes, items, taxes, date: businessToday() }
}
