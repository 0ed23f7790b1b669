import type { Cents } from '#locale/money.ts'

export type AgingBucket = 'vigente' | '1_30' | '31_60' | '61_90' | 'mas_90'

export type Debtor = {
  customerName: string
  documentNumber: string
  vouchers: number
  overdueCents: Cents
  pendingCents: Cents
}

export type CurrencyAging = {
  currency: string
  vouchersCount: number
  totalPendingCents: Cents
  buckets: Partial<Record<AgingBucket, { cents: Cents; count: number }>>
  topDebtors: Debtor[]
}

export type AgingReport = { asOfDate: string; byCurrency: CurrencyAging[] }

export type BankMatchScan = { scan: { scannedMovements: number; autoApplied: number; pending: number } }

/** What a collection pays: one voucher, or the oldest invoices of the customer with this document number. */
export type CollectionTarget = { pointOfSale: number; number: number } | { customerDocumentNumber: string }

/** A collection to import. The server skips a collection whose `reference` it already has. */
export type CollectionRow = CollectionTarget & {
  amountCents: Cents
  date: string
  reference: string
  method: string
  currency: string
}

export type CollectionBatchResult = {
  applied: number
  duplicates: number
  /** `index` is the row's position in the request, from 0. */
  failed: Array<{ index: number; reference: string; error: string }>
  totalsByCurrency: Array<{ currency: string; totalCents: Cents }>
}
