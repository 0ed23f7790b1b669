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

/** The letters that follow from both VAT conditions. Notes, credit invoices and exports were chosen by hand. */
const PLAIN_INVOICES = [1, 6, 11]

/**
 * The same sale again, today, to the customer as he is now, with the letter that he gets now. Due dates, service period
 * and exchange rate belonged to the old sale.
 */
export function copyOfInvoice(source: Invoice, issuer?: Issuer, customer = source.customer): InvoiceDraft {
  const { issuerId, concept, currency, notes, items, taxes } = source
  // Not compared with the old customer: an invoice that was never issued names him as he is now.
  const isKnown = issuer && customer?.vatCondition && PLAIN_INVOICES.includes(source.type)
  const type = isKnown ? defaultVoucherType(issuer.taxCondition, customer.vatCondition) : source.type
  return { issuerId, customer, type, concept, currency, notes, items, taxes, date: businessToday() }
}
