// Changes to one field of an invoice that also change other fields.
import type { Customer, InvoiceCurrency, InvoicingProduct, Issuer } from '#core/api/invoicing/setupRecords.ts'
import { defaultVoucherType } from '../invoice/vouchers.ts'
import type { TypedInvoice, TypedLine } from './typedInvoice.ts'

type Change = Partial<TypedInvoice>

export const NO_EXCHANGE_RATE = { exchangeRateId: null, exchangeRate: null, exchangeRateSource: null } satisfies Change

/**
 * Returns the voucher type for this issuer and customer. A stored draft keeps its type, because it may be a credit or
 * debit note.
 */
const chooseVoucherType = ({ id, type }: TypedInvoice, issuer?: Issuer, customer?: Customer) =>
  id || !issuer ? type : defaultVoucherType(issuer.taxCondition, customer?.vatCondition)

export const changesForChosenCustomer = (
  invoice: TypedInvoice,
  issuer: Issuer | undefined,
  customer?: Customer,
): Change => ({
  customer,
  type: chooseVoucherType(invoice, issuer, customer),
})

export const changesForChosenIssuer = (invoice: TypedInvoice, issuer: Issuer): Change => ({
  ...NO_EXCHANGE_RATE,
  issuerId: issuer.id,
  pointOfSale: issuer.pointOfSale,
  type: chooseVoucherType(invoice, issuer, invoice.customer),
})

/**
 * Returns the changes for another currency. All amounts are cleared, because an amount in pesos would otherwise become
 * the same number of dollars.
 */
export const changesForChosenCurrency = ({ lines }: TypedInvoice, currency: InvoiceCurrency): Change => ({
  ...NO_EXCHANGE_RATE,
  currency,
  lines: lines.map((line) => ({ ...line, productId: undefined, price: null })),
  taxes: [],
  secondDue: null,
  paysSameCurrency: false,
})

/** Returns the values of a line for a product of the catalogue, whose prices do not include VAT. */
export const changesForChosenProduct = ({
  id,
  name,
  unitPriceCents,
  vatBp,
  taxType,
}: InvoicingProduct): Partial<TypedLine> => ({
  productId: id,
  description: name,
  price: unitPriceCents ?? null,
  priceIncludesVat: false,
  vatBp,
  taxType,
})
