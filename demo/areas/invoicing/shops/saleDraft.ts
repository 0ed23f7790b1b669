import type { Invoice as InvoiceView } from '#core/api/invoicing/invoiceRecords.ts'
import { dollarRateOn } from '../../../company/calendar.ts'
import type { Currency, Customer, Issuer, Product } from '../../../company/trade/records.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { saveInvoiceDraft } from '../drafts.ts'
import type { InvoicingContext } from '../invoicingContext.ts'
import { productView } from '../views.ts'

export type SoldLine = { name: string; quantity: number; priceCents: number; product?: Product }

type Sale = {
  issuer: Issuer
  type: number
  customer: Customer
  currency: Currency
  lines: SoldLine[]
  /** The id of the sale in the other system. If it is set, the invoice editor locks some fields. */
  source: Pick<InvoiceView, 'sourceOrderId' | 'sourceDocumentId'>
}

/** Saves the draft of a sale. A line without a product has no VAT rate, so the draft is incomplete. */
export function saveSaleDraft(context: InvoicingContext, sale: Sale, stored?: Invoice) {
  const { issuer, type, customer, currency, lines, source } = sale
  const date = context.scope.today
  const items = lines.map(({ name, quantity, priceCents, product }) => {
    const { taxType, vatBp } = product ? productView(product) : ({ taxType: 'taxed', vatBp: null } as const)
    const price = { unitPriceCents: priceCents, priceIncludesVat: true }
    return { description: name, productId: product?.id, quantity: String(quantity), ...price, taxType, vatBp }
  })
  const heading = { issuerId: issuer.id, customerId: customer.id, type, date, concept: 1, currency } as const
  const exchangeRate = currency === 'USD' ? dollarRateOn(date) : null
  const invoice = saveInvoiceDraft(context, { ...heading, exchangeRate, items }, stored)
  Object.assign(invoice.details, source)
  return invoice
}
