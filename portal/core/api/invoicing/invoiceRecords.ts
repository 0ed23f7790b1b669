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
  /** Null if the VAT rate is not confirmed yet. */
  vatBp: number | null
  discountBp?: number
}

/** A perception or another tax; `id` is its kind. Only `amountCents` is added to the total. */
export type InvoiceTax = {
  id: number
  description: string
  baseCents: Cents | null
  amountCents: Cents | null
  rateBp: number | null
}

export type PaymentCoupon = { serviceAccount?: string; electronicCode?: string; barcode?: string; qrPayUrl?: string }

/** An amount is null if it cannot be calculated yet. */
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

/** ARCA's exchange rate: pesos for one dollar. */
export type Quotation = { id: string; rate: number | string; quotationDate?: string }

/** A stored voucher. A voucher that was never saved is an `InvoiceDraft`. */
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
  /** 1: products (the default). 2: services. 3: both. Invoices for services need `serviceFrom` and `serviceTo`. */
  concept?: 1 | 2 | 3
  /** Default: pesos. */
  currency?: InvoiceCurrency
  exchangeRate?: number | string | null
  /** The source of `exchangeRate`. Null if the user typed the rate. */
  exchangeRateSource?: Quotation | null
  paysSameCurrency?: boolean
  serviceFrom?: string
  serviceTo?: string
  paymentDue?: string | null
  secondPaymentDue?: string | null
  /** The total if the customer pays by the second due date. Null if it stays the same. */
  secondDueTotalCents?: Cents | null
  paymentCoupon?: PaymentCoupon | null
  items: InvoiceItem[]
  taxes: InvoiceTax[]
  notes?: string
  totals?: StoredTotals
  /** The CAE, ARCA's authorization code. */
  authorization?: string | null
  authorizationDue?: string | null
  /** The amount to collect. If missing, it is the total. */
  receivableCents?: Cents | null
  error?: string | null
  sourceDocumentId?: string | null
  sourceOrderId?: string | null
  sourceTotalCents?: Cents | null
  /** The id of the invoice that this note corrects. */
  associatedId?: string | null
  /** True for a note that voids the electronic credit invoice (FCE) to which it refers. */
  fceAnnulment?: boolean
}

export type InvoiceDraft = Partial<Invoice> & {
  customerId?: string
  exchangeRateId?: string | null
  /** A random key, created each time the editor is opened, so that a repeated save does not create a second invoice. */
  requestKey?: string
}

export type MailRecipient = { to: string; cc: string[] }

export type MailDelivery = MailRecipient & {
  id: string
  state: string
  /** The latest event that the mail provider has reported. */
  deliveryStatus?: string
  sentAt?: string | null
  createdAt: string
  error?: string
}

export type InvoiceMailState = { recipient: MailRecipient | null; suggestedEmail?: string; items: MailDelivery[] }

export type Withholding = { name: string; amountCents: Cents }

/** A payment to record. `amountCents` is the money received. The withholdings reduce the customer's debt too. */
export type NewPayment = {
  amountCents: Cents
  date: string
  reference: string
  method: string
  withholdings?: Withholding[]
}

export type InvoicePayment = Required<NewPayment> & { id: string; voided: boolean }

export type HistoryEntry = { action: string; createdAt: string }
