// An invoice while it is being edited: converts records to form values and back, and computes the totals.
import type { InvoiceDraft, InvoiceItem, InvoiceTax } from '#core/api/invoicing/invoiceRecords.ts'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { centsToText } from '../invoice/amounts.ts'
import { computeInvoiceTotals } from '../invoice/totals.ts'
import { lacksVatRate } from '../invoice/vouchers.ts'

export const INCOMPLETE_TAX_MESSAGE = 'Completá la base, el importe de la fuente y la alícuota de cada impuesto.'

/** NaN if the typed text is not a valid number. */
type Percent = number | null | undefined

/** `key` is the React key, because rows can be added and removed. */
export type TypedLine = Omit<InvoiceItem, 'unitPriceCents' | 'discountBp'> & {
  key: number
  price: TypedAmount
  discount: Percent
}
export type TypedTax = Pick<InvoiceTax, 'id' | 'description'> & {
  key: number
  base: TypedAmount
  amount: TypedAmount
  rate: Percent
}

export type TypedInvoice = Omit<InvoiceDraft, 'pointOfSale' | 'items' | 'taxes' | 'secondDueTotalCents'> & {
  /** The typed point of sale. Null if the user has emptied the field. While undefined, the issuer's default is used. */
  pointOfSale?: number | null
  lines: TypedLine[]
  taxes: TypedTax[]
  secondDue: TypedAmount
}

let lastKey = 0

export const toTypedLine = ({ unitPriceCents, discountBp, ...item }: InvoiceItem): TypedLine => ({
  ...item,
  key: ++lastKey,
  price: unitPriceCents ?? null,
  discount: discountBp ? discountBp / 100 : null,
})

export const toTypedTax = ({ baseCents, amountCents, rateBp, ...tax }: InvoiceTax): TypedTax => ({
  ...tax,
  key: ++lastKey,
  base: baseCents,
  amount: amountCents,
  rate: rateBp == null ? null : rateBp / 100,
})

export const toTypedInvoice = ({ items, taxes, secondDueTotalCents, ...record }: InvoiceDraft): TypedInvoice => ({
  ...record,
  pointOfSale: record.pointOfSale ?? undefined,
  exchangeRateId: record.exchangeRateSource?.id ?? null,
  lines: (items ?? []).map(toTypedLine),
  taxes: (taxes ?? []).map(toTypedTax),
  secondDue: secondDueTotalCents ?? null,
})

const toCentsOrNull = (amount: TypedAmount) => (typeof amount === 'number' ? amount : null)
const toBasisPoints = (percent: Percent) => Math.round((percent ?? 0) * 100) || 0

const toInvoiceItem = ({ key: _, price, discount, ...line }: TypedLine): InvoiceItem => ({
  ...line,
  unitPriceCents: toCentsOrNull(price),
  discountBp: toBasisPoints(discount),
})

export function computeTypedTotals({ lines, taxes }: TypedInvoice, voucherLetter: string) {
  const prices = lines.map(({ price }) => centsToText(toCentsOrNull(price)))
  return computeInvoiceTotals(
    lines.map(toInvoiceItem),
    prices,
    taxes.map(({ amount }) => centsToText(toCentsOrNull(amount))),
    voucherLetter,
  )
}

export const isTaxIncomplete = ({ base, amount, rate }: TypedTax) => base === null || amount === null || rate == null

/**
 * Converts the form values to a record. Call this only when all fields are valid, because invalid values are not
 * detected here.
 */
export function toInvoiceDraft({ lines, taxes, secondDue, ...record }: TypedInvoice): InvoiceDraft {
  const coupon = Object.entries(record.paymentCoupon ?? {}).filter(([, text]) => text)
  return {
    ...record,
    pointOfSale: record.pointOfSale ?? undefined,
    customerId: record.customer?.id || undefined,
    items: lines.map(toInvoiceItem),
    taxes: taxes.map(({ key: _, base, amount, rate, ...tax }) => ({
      ...tax,
      baseCents: toCentsOrNull(base),
      amountCents: toCentsOrNull(amount),
      rateBp: toBasisPoints(rate),
    })),
    secondDueTotalCents: record.secondPaymentDue ? toCentsOrNull(secondDue) : null,
    paymentCoupon: coupon.length ? Object.fromEntries(coupon) : null,
  }
}

/** Returns a text for detecting changes. It treats null, false and an empty text as equal. */
export const fingerprintOf = (invoice: TypedInvoice) =>
  JSON.stringify(invoice, (name, value) => {
    if (name === 'paymentCoupon' && !Object.values(value ?? {}).some(Boolean)) return undefined
    return name === 'key' || value === null || value === '' || value === false ? undefined : value
  })

/** Lists what is missing before the invoice can be issued. The draft can be saved without it. */
export function listMissingFields({ customer, lines }: TypedInvoice, voucherLetter: string): string[] {
  const inLines = lines.flatMap((line, index) => {
    const name = `«${line.description.trim() || `Concepto ${index + 1}`}»`
    if (toCentsOrNull(line.price) === null) return `Falta precio en ${name}`
    return lacksVatRate(line, voucherLetter) ? `Falta IVA en ${name}` : []
  })
  return customer?.name ? inLines : ['Elegí un cliente o Consumidor Final', ...inLines]
}
