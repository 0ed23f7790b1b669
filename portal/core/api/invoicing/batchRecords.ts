// Work on many drafts at once: an import creates them from a file, a cycle issues them.
import type { Cents } from '#locale/money.ts'
import type { Revision } from './setupRecords.ts'

export type BatchAction = 'refresh' | 'approve' | 'cancel'
export type BatchDecision = { version: Revision; confirmed?: true }
export type CurrencyTotal = { cents: Cents; currency: string }

type Named = { id: string; name: string }

/** The options for a new import: one page of the uploaded files, and all reading formats. */
export type ImportOptions = { files: Named[]; readers: Named[]; hasMore: boolean }

/** `script` is the id of a reading format, `type` the voucher code that applies by default. */
export type NewImport = { name: string; issuerId: string; type: number; script: string; files: string[] }

export type ImportState = 'preview' | 'approved' | 'done' | 'cancelled' | 'blocked'
export type ImportRowState = 'ready' | 'prepared' | 'issue' | 'duplicate'

export type ImportSummary = Named & { issuer: string; state: ImportState; total: number }

/** How many lines of the source files were imported, and which were left out. `unit` is a line's number in its file. */
export type ImportCoverage = {
  units: number
  included: number
  discarded: number
  exclusions: Array<{ file: string; unit: number; reason: string }>
}

export type ImportRow = {
  position: number
  customer: string
  newCustomer: boolean
  /** Empty if it could not be read from the file. The same is true for `date` and `currency`. */
  reference: string
  date: string
  currency: string
  totalCents: Cents | null
  state: ImportRowState
  invoiceId?: string | null
  error?: string | null
}

export type ImportBatch = ImportSummary & {
  files: string[]
  ready: number
  prepared: number
  issues: number
  duplicates: number
  totals: CurrencyTotal[]
  /** Missing until the server has reviewed the whole file. */
  coverage?: ImportCoverage | null
  error?: string | null
  version: Revision
  rows: ImportRow[]
  pages: number
}

export type ImportItem = {
  description: string
  quantity: string
  priceIncludesVat?: boolean
  vatBp: number | null
  discountBp?: number
  priceCents: Cents | null
}

export type ImportRowDetail = Pick<ImportRow, 'customer' | 'reference' | 'totalCents' | 'error'> & {
  document?: string
  type: number
  address?: string
  currency?: string
  items: ImportItem[]
  taxes: Array<{ description: string; amountCents: Cents | null }>
}

export type NewCycle = {
  name: string
  issuerId: string
  from: string
  to: string
  requireDualControl: boolean
  requestKey: string
}

export type CycleState = 'preparing' | 'ready' | 'approved' | 'released' | 'blocked' | 'cancelled'

/** With `dualControl`, the user who prepared the cycle cannot approve it. */
export type CycleSummary = Named & { issuer: string; state: CycleState; dualControl: boolean; total: number }

/** An invoice of the cycle. `id` is the invoice's id. */
export type CycleExample = {
  id: string
  customer: string
  date: string
  totalCents: Cents | null
  currency: string
  state: string
  error?: string | null
}

export type BillingCycle = CycleSummary & {
  from: string
  to: string
  /** `homologation` is ARCA's test environment. Any other value is production. */
  mode: string
  version: Revision
  canRevise: boolean
  counts: Record<'ready' | 'issued' | 'checking' | 'pending' | 'exceptions' | 'rejected' | 'queued', number>
  totals: CurrencyTotal[]
  error?: string | null
  issues: Array<{ message: string; count: number }>
  examples: CycleExample[]
  examplesPage: number
  examplePages: number
}

export type CycleTrial = {
  previousPeriod: { from: string; to: string }
  currentCount: number
  previousCount: number
  totalsByCurrency: Array<{ currency: string; currentCents: Cents; previousCents: Cents; deltaPct: number | null }>
  anomalies: Array<{ code: string; title: string; count: number; samples: Array<{ label: string; detail: string }> }>
}

export type CycleClosure = {
  balanced: boolean
  counts: Record<'total' | 'issued' | 'rejected' | 'pending' | 'cancelled' | 'unqueued', number>
  byCurrency: Array<
    { currency: string } & Record<'issuedCents' | 'rejectedCents' | 'pendingCents' | 'unqueuedCents', Cents>
  >
}
