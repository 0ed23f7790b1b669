import type { Invoice, InvoiceItem, PaymentCoupon } from '#core/api/invoicing/invoiceRecords.ts'
import type { Issuer, VoucherType } from '#core/api/invoicing/setupRecords.ts'
import { trimmedText } from '#messages/cards/parts/cardValues.ts'

export const CONCEPT_LABELS = { 1: 'Productos', 2: 'Servicios', 3: 'Productos y servicios' }

/** The labels for the kinds of an `InvoiceTax`. */
export const EDITOR_TAX_KINDS = { 1: 'Nacional', 2: 'Provincial', 3: 'Municipal', 4: 'Interno', 99: 'Otro' }

/** The debit and credit notes for credit invoices (FCE). */
export const FCE_NOTE_TYPES = [202, 203, 207, 208, 212, 213]

/**
 * Returns the voucher type to suggest before the customer is known: Factura A if the issuer is a registered taxpayer,
 * otherwise C.
 */
export const voucherTypeWithoutCustomer = (taxCondition: Issuer['taxCondition'] | undefined) =>
  taxCondition === 'registered' ? 1 : 11

/**
 * Returns the voucher type for an issuer and a customer. A registered taxpayer issues Factura A to registered taxpayers
 * and to monotributo customers, and B to all others. Other issuers always issue C.
 */
export function defaultVoucherType(taxCondition: Issuer['taxCondition'] | undefined, vatCondition?: number | null) {
  if (taxCondition !== 'registered') return 11
  return [1, 6, 16].includes(vatCondition ?? 0) ? 1 : 6
}

export const formatPointOfSale = (pointOfSale: number | null) => String(pointOfSale || 0).padStart(5, '0')

/** Formats a voucher number, for example "00003-00000127". */
export const formatVoucherNumber = (pointOfSale: number, number: number) =>
  `${formatPointOfSale(pointOfSale)}-${String(number).padStart(8, '0')}`

export const findVoucherType = (types: VoucherType[], code: number | undefined): Omit<VoucherType, 'code'> =>
  types.find((type) => type.code === code) ?? { name: 'Comprobante', letter: '', kind: '' }

/** Formats a rate, for example "10,5%", regardless of the region of the user. */
export const formatRate = (basisPoints: number) => `${String(basisPoints / 100).replace('.', ',')}%`

/** Formats the currency with its exchange rate, for example "USD (TC 1450,5)". */
export const formatCurrencyWithRate = ({ currency, exchangeRate }: Pick<Invoice, 'currency' | 'exchangeRate'>) =>
  currency === 'USD' && exchangeRate ? `USD (TC ${String(exchangeRate).replace('.', ',')})` : currency || 'ARS'

export const lacksVatRate = ({ taxType, vatBp }: Pick<InvoiceItem, 'taxType' | 'vatBp'>, voucherLetter: string) =>
  taxType === 'taxed' && voucherLetter !== 'C' && vatBp == null

const COUPON_LABELS: Array<[name: keyof PaymentCoupon, label: string]> = [
  ['serviceAccount', 'Cuenta'],
  ['electronicCode', 'Cód. pago'],
  ['barcode', 'Código de barras'],
  ['qrPayUrl', 'QR de pago'],
]

/** Returns the texts of a payment coupon. Show them all: with any of them, customers could pay a stranger. */
export const paymentCouponLines = (coupon: PaymentCoupon | null | undefined) =>
  COUPON_LABELS.filter(([name]) => coupon?.[name]).map(([name, label]) => `${label}: ${trimmedText(coupon?.[name])}`)
