import type { DunningRule, PaymentMeans, PortalLink, PortalSubmission } from '#workspaces/client-portal/records.ts'
import type { Organization } from '../../accounts.ts'
import type { Counterparty } from '../../company/trade/records.ts'
import type { Scope } from '../../routes/scopeOf.ts'

export type Link = {
  row: PortalLink
  means: PaymentMeans
  organization: Organization
  /** Undefined while no record has the typed name, and null if several records fit. */
  counterparty?: Counterparty | null
  /** Limits the link to records that the user who made it could see. */
  isVisible: Scope['matches']
}

export type Notice = { link: Link; row: PortalSubmission }

/** All lists are sorted oldest first. */
export type PortalRecords = { links: Link[]; notices: Notice[]; stages: DunningRule[] }
