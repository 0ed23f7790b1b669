// Contracts and schedules, which issue new invoices again and again from one reviewed invoice.
import type { Cents } from '#locale/money.ts'
import type { Invoice, InvoiceState } from './invoiceRecords.ts'
import type { Revision } from './setupRecords.ts'

export type ContractState = 'active' | 'paused' | 'ended' | 'cancelled'
export type ContractFrequency = 'weekly' | 'monthly' | 'quarterly' | 'yearly'
export type ContractAction = 'pause' | 'resume' | 'cancel'

export type ContractSummary = {
  id: string
  name: string
  state: ContractState
  customer: string
  reference: string
  /** The total of one period. */
  totalCents: Cents | null
  currency: string
  frequency: ContractFrequency
}

export type ContractTerms = Pick<ContractSummary, 'name' | 'reference' | 'frequency'> & {
  nextDate: string
  startDate: string
  /** Null or empty if the contract is open-ended. */
  endDate: string | null
  notes: string
  /**
   * How the service period of each invoice is set. `source`: it is as long as in the base invoice. `calendar`: it is a
   * whole calendar period.
   */
  period: 'source' | 'calendar'
  autoEmit: boolean
}

export type ContractDocument = {
  invoiceId: string
  date: string
  state: InvoiceState
  totalCents: Cents | null
  currency: string
}

export type RecurringContract = ContractSummary &
  ContractTerms & {
    customerId: string
    issuer: string
    /** `homologation` is ARCA's test environment. Any other value is production. */
    mode: string
    error?: string | null
    revision: Revision
    template: Invoice
    documents: ContractDocument[]
    documentPages: number
    history: Array<{ action: string; actor: string; at: string }>
  }

export type ContractToSave = ContractTerms & {
  id?: string
  revision?: Revision
  invoiceId: string
  invoiceVersion: Revision
  requestKey: string
  confirmed: true
}

export type InvoiceSchedule = {
  id: string
  name: string
  nextDate: string
  active: boolean
  autoEmit: boolean
  autoSend: boolean
  hasRecipient: boolean
  lastError?: string | null
}

export type NewSchedule = Pick<InvoiceSchedule, 'name' | 'nextDate' | 'autoEmit'> & {
  invoiceId: string
  frequency: Exclude<ContractFrequency, 'quarterly'>
  confirmed: boolean
}
