import type { Cents } from '#locale/money.ts'
import type { Customer } from './setupRecords.ts'

type CustomerContact = { name: string; role: string; email: string; phone: string }
type CustomerSite = { name: string; address: string; city: string; province: string; postalCode: string }

export type CustomerProfile = {
  owner: string
  category: string
  notes: string
  paymentDays: number | null
  /** The id of a related company that is a customer too. */
  parentId: string | null
  contacts: CustomerContact[]
  sites: CustomerSite[]
}

export type CustomerBalance = {
  currency: string
  billedCents: Cents | null
  collectedCents: Cents | null
  pendingCents: Cents | null
}

export type CustomerHistoryEntry = { action: string; actor: string; at: string; changes: string[] }

/** A customer to save. `revision` is that of the sheet that the user has edited. It is empty for a new customer. */
export type CustomerToSave = { customer: Customer; profile: CustomerProfile; revision: string }

export type CustomerSheet = CustomerToSave & {
  parentName: string | null
  balances: CustomerBalance[]
  history: CustomerHistoryEntry[]
}
