// Money is in integer cents, rates in basis points (2100 is 21 %), days are `YYYY-MM-DD`.
import type { Cents } from '#locale/money.ts'
import type { Customer, InvoiceCurrency, Issuer, Revision, TaxType } from './setupRecords.ts'

export type InvoiceState = 'draft' | 'queued' | 'processing' | 'issued' | 'review' | 'rejected' | 'cancelled'

export type InvoiceItem = {
  description: string
  productId?: string
  quantity: string | number
  unitPriceCents: Cents | null
  priceIncludesVat?: boolean
  taxType: TaxType
  /** Null while the VAT is still to be confirmed. */
  vatBp: number | null
  discountBp?: number
}

/** Another tax or a perception; `id` is its kind. Only the amount enters the total. */
export type InvoiceTax = {
  id: number
  description: string
  baseCents: Cents | null
  amountCents: Cents | null
  rateBp: number | null
}

export type PaymentCoupon = { serviceAccount?: string; electronicCode?: string; barcode?: string; qrPayUrl?: string }

/** Null while something cannot be computed. */
type LineTotals = { netCents: Cents | null; vatCents: Cents | null; totalCents: Cents | null }

type StoredTotals = LineTotals & {
  exemptCents: Cents
  untaxedCents: Cents
  taxCents: Cents
  lines: LineTotals[]
}

export type InvoiceTotals = StoredTotals & {
  /** Highest rate first. */
  vatGroups: Array<{ bp: number; baseCents: Cents; amountCents: Cents }>
  incomplete: boolean
}

/** ARCA's pesos for a dollar. */
export type Quotation = { id: string; rate: number | string; quotationDate?: string }

/** A stored voucher. One that was never saved is an `InvoiceDraft`. */
export type Invoice = {
  id: string
  version: Revision
  state: InvoiceState
  /** ARCA's voucher code. */
  type: number
  issuerId: string
  issuerSnapshot?: Partial<Issuer>
  customer?: Customer
  pointOfSale?: number
  number?: number | null
  date: string
  /** Products when absent; with services (2 and 3) it needs their period. */
  concept?: 1 | 2 | 3
  /** Pesos when absent. */
  currency?: InvoiceCurrency
  exchangeRate?: number | string | null
  /** Null when the rate was typed. */
  exchangeRateSource?: Quotation | null
  paysSameCurrency?: boolean
  serviceFrom?: string
  serviceTo?: string
  paymentDue?: string | null
  secondPaymentDue?: string | null
  /** Null means the same total. */
  secondDueTotalCents?: Cents | null
  paymentCoupon?: PaymentCoupon | null
  items: InvoiceItem[]
  taxes: InvoiceTax[]
  notes?: string
  totals?: StoredTotals
  /** The CAE. */
  authorization?: string | null
  authorizationDue?: string | null
  /** The total stands in for it when absent. */
  receivableCents?: Cents | null
  error?: string | null
  sourceDocumentId?: string | null
  sourceOrderId?: string | null
  sourceTotalCents?: Cents | null
  /** The invoice that a note corrects. */
  associatedId?: string | null
  /** A note that voids the credit invoice it refers to. */
  fceAnnulment?: boolean
}

export type InvoiceDraft = Partial<Invoice> & {
  customerId?: string
  exchangeRateId?: string | null
  /** Drawn once for each opening of the editor, so that a repeated save makes no second invoice. */
  requestKey?: string
}

export type MailRecipient = { to: string; cc: string[] }

export type MailDelivery = MailRecipient & {
  id: string
  state: string
  /** The provider's last event. */
  deliveryStatus?: string
  sentAt?: string | null
  createdAt: string
  error?: string
}

export type InvoiceMailState = { recipient: MailRecipient | null; suggestedEmail?: string; items: MailDelivery[] }

export type Withholding = { name: string; amountCents: Cents }

/** `amountCents` is the money that came in; the withholdings settle the invoice too. */
export type NewPayment = {
  amountCents: Cents
  date: string
  reference: string
  method: string
  withholdings?: Withholding[]
}

export type InvoicePayment = Required<NewPayment> & { id: string; voided: boolean }

export type HistoryEntry = { action: string; createdAt: string }
