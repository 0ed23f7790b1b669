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

/** Returns a new invoice. Without a customer, its type is the one for a registered taxpayer. */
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
 * Factura A, B and C: the types that follow from the VAT conditions of issuer and customer. All others, such as notes,
 * credit invoices and exports, are chosen by the user.
 */
const TYPES_BY_VAT_CONDITION = [1, 6, 11]

/**
 * Returns a copy of an invoice with the date of today, the current data of the customer, and the voucher type that
 * follows from it. Due dates, service period and exchange rate belong to the old sale and are not copied.
 */
export function copyInvoice(source: Invoice, issuer?: Issuer, customer = source.customer): InvoiceDraft {
  const { issuerId, concept, currency, notes, items, taxes } = source
  const isKnown = issuer && customer?.vatCondition && TYPES_BY_VAT_CONDITION.includes(source.type)
  const type = isKnown ? defaultVoucherType(issuer.taxCondition, customer.vatCondition) : source.type
  return { issuerId, customer, type, concept, currency, notes, items, taxes, date: businessToday() }
}
