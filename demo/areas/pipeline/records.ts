import type { CrmActivity, CrmDeal } from '#core/api/crm.ts'
import type { Customer } from '../../company/trade/records.ts'

export type Deal = Omit<CrmDeal, 'customerId' | 'customerName' | 'weightedCents' | 'pendingTasks'> & {
  customer: Customer | null
  /** The name of a prospect who is not a customer yet. */
  prospect: string
  createdOn: string
  archived: boolean
}

export type Activity = Omit<CrmActivity, 'customerName' | 'dealId' | 'dealTitle'> & {
  deal: Deal | null
  /** Set only for an activity without a deal. Use `customerOf` to read it. */
  customer: Customer | null
  createdOn: string
}

/** Both lists are sorted oldest first. */
export type Pipeline = { deals: Deal[]; activities: Activity[] }

export const customerOf = ({ deal, customer }: Activity) => (deal ? deal.customer : customer)
