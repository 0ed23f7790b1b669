import type { Cents } from '#locale/money.ts'
import type { Invoice, InvoiceState } from './invoiceRecords.ts'

export type ListPage<Item> = { items: Item[]; total: number; page: number; pages: number }

export type OwnBillingRow = {
  source: 'brivok'
  invoice: Invoice
  automation?: {
    /** The schedule that will prepare this draft. With `autoEmit` it also issues the invoice. */
    scheduled?: { nextDate: string; autoEmit: boolean }
    autoSendMail?: boolean
    mailRecipient?: string | null
  }
}

/** A voucher that was issued outside BRIVOK. */
export type ArcaBillingRow = {
  source: 'arca'
  reference: string
  date: string
  type: number
  number: string
  customer: string | null
  document: string | null
  currency: string
  totalCents: Cents | null
  authorization: string | null
}

export type BillingRow = OwnBillingRow | ArcaBillingRow

/** `items` has the same BRIVOK invoices as `rows`. */
export type BillingPage = ListPage<Invoice> & { rows: BillingRow[] }

export type ArcaDirection = 'emitidos' | 'recibidos'

export type ArcaVoucher = {
  empresa: string
  tipo: number
  comprobante: string
  documento: string | null
  fecha: string
  contraparte: string | null
  moneda: string
  totalCentavos: Cents | null
  cae: string | null
}

/** `traidoHasta` is the day up to which the server has downloaded ARCA's vouchers. */
export type ArcaVoucherPage = { filas: ArcaVoucher[]; total: number; pagina: number; traidoHasta?: string }

/**
 * The totals in one currency. `billedCents`, shown as "Total emitido", is the sum of the issued invoices and debit
 * notes, minus the credit notes. Test invoices and vouchers made on ARCA's own site do not count.
 */
export type CurrencyBalance = { currency: string; billedCents: Cents; collectedCents: Cents; pendingCents: Cents }

export type InvoicingOverview = {
  balances: CurrencyBalance[]
  states: Array<{ state: InvoiceState; count: number }>
  /** Only for a company in the monotributo regime. Amounts are in pesos. */
  monotributo?: {
    fromDate: string
    toDate: string
    vouchers12Months: number
    last12MonthsCents: Cents
    currentMonthCents: Cents
  }
}

/** A bank credit that the server proposes as the payment of an open invoice. */
export type BankMatch = {
  id: string
  invoiceId: string
  voucherLabel: string
  voucherNumber: string
  customerName: string
  /** `exact`, or any other value for a merely probable match. */
  confidence: string
  reason: string
  platformLabel: string
  movementDate: string
  description: string
  amountCents: Cents
  outstandingCents: Cents | null
  currency: string
}

export type BankMatchList = { autoApplyExact: boolean; pending: BankMatch[]; recentApplied: unknown[] }
