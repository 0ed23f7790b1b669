import type { DunningRule, PaymentMeans, PortalLink, PortalSubmission } from '#workspaces/client-portal/records.ts'
import type { Organisation } from '../../accounts.ts'
import type { Party } from '../../company/trade/records.ts'
import type { Scope } from '../../routes/scopeOf.ts'

export type Link = {
  row: PortalLink
  means: PaymentMeans
  organisation: Organisation
  /** None while the typed name is in no record, and null where two could be meant. */
  party?: Party | null
  /** A link shows no paper that its maker could not see. */
  isVisible: Scope['matches']
}

export type Notice = { link: Link; row: PortalSubmission }

/** Each list stands oldest first. */
export type PortalRecords = { links: Link[]; notices: Notice[]; stages: DunningRule[] }
