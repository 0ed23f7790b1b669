/*
 * Defines the records of the sales pipeline and the calls that change its deals and activities.
 * Reading goes through `workspaceCalls.crmWorkspace`, which returns deals, activities and totals
 * together; only the timeline of one customer has a request here. Updates and removals use that
 * same workspace to find out, after a lost response, whether the server did the write. The two
 * create calls pass no such check.
 */
import type { Cents } from '#locale/money.ts'
import { appliedIfRemoved, appliedIfSaved, del, get, patch, path, post } from './call.ts'
import type { Fields, Id } from './commonRecords.ts'
import { responseWith } from './responseChecks.ts'
import { workspaceCalls } from './workspaces.ts'

export type CrmStage = 'lead' | 'qualified' | 'proposal' | 'negotiation' | 'won' | 'lost'

export type CrmDeal = {
  id: string
  title: string
  /** Null for a prospect, who is not a customer yet. */
  customerId: string | null
  /**
   * Not nullable, unlike `customerId`, so a prospect is known by this name alone.
   */
  customerName: string
  stage: CrmStage
  amountCents: Cents
  currency: string
  /** In whole per cent. */
  probability: number
  weightedCents: Cents
  expectedClose: string | null
  owner: string
  source: string
  lostReason: string
  notes: string
  pendingTasks: number
}

export type CrmActivity = {
  id: string
  kind: string
  title: string
  body: string
  dueDate: string | null
  done: boolean
  customerName: string
  dealId: string | null
  dealTitle: string
  owner: string
}

export type CrmKpis = {
  openCents: Cents
  openCount: number
  weightedCents: Cents
  /**
   * Null is possible here and in `winRatePct`, unlike in the sums and counts, so show a missing
   * value differently from zero.
   */
  avgTicketCents: Cents | null
  wonCents: Cents
  wonCount: number
  winRatePct: number | null
  overdueTasks: number
  todayTasks: number
  upcomingTasks: number
}

export type CrmStageSummary = { id: CrmStage; label: string; open: boolean; totalCents: Cents; weightedCents: Cents }

export type CrmOwnerSummary = { owner: string } & Pick<
  CrmKpis,
  'openCount' | 'openCents' | 'weightedCents' | 'wonCents'
>

/** All sums are in `moneda`, but `deals` has the deals of all currencies. */
export type CrmWorkspaceData = {
  moneda: string
  canEdit?: boolean
  hoy: string
  monedas: string[]
  owners: string[]
  /**
   * Filter by `currency` before adding up amounts or comparing them with `kpis`: 100 in one
   * currency and 100 in another are not 200 in `moneda`.
   */
  deals: CrmDeal[]
  activities: CrmActivity[]
  kpis: CrmKpis
  stages: CrmStageSummary[]
  byOwner: CrmOwnerSummary[]
}

/**
 * Puts three kinds of source into one list. The fields taken from `CrmActivity` are optional
 * because a deal has none of them, so check `source` before relying on them.
 */
export type CustomerTimelineEntry = {
  id: string
  source: 'activity' | 'deal' | 'invoice'
  /** The id of the activity, deal or invoice. */
  refId: string
  title: string
  detail?: string
  date: string
  amountCents?: Cents | null
  currency?: string
} & Partial<Pick<CrmActivity, 'kind' | 'done' | 'dueDate'>>

export type CustomerCrm360 = {
  summary: { openDeals: number; wonDeals: number; pendingTasks: number }
  canEdit: boolean
  deals: CrmDeal[]
  timeline: CustomerTimelineEntry[]
}

type DealForm = Fields & {
  title: string
  customerId: string | null
  customerName: string
  stage: CrmStage
  amountCents: Cents
  currency: string
}

/**
 * Differs from `CrmActivity`, which has the customer's name but not the id. An activity from the
 * workspace therefore cannot be sent back as a form without finding its `customerId`.
 */
export type ActivityForm = {
  kind: string
  title: string
  body: string
  customerId: Id | null
  dealId?: Id | null
  dueDate: string | null
  owner?: string
}

/**
 * The workspace has the deals of all currencies, so a deal is found here whatever currency the
 * totals are in.
 */
const fetchDeals = async () => (await workspaceCalls.crmWorkspace()).deals
const fetchActivities = async () => (await workspaceCalls.crmWorkspace()).activities

export const crmCalls = {
  crmCustomer360: (id: Id, signal?: AbortSignal) =>
    get(
      path`/crm/customers/${id}/timeline`,
      responseWith<CustomerCrm360>({ summary: 'record', deals: 'rows', timeline: 'rows' }),
      signal,
    ),
  crmCreateDeal: (deal: DealForm) => post(path`/crm/deals`, deal),
  // Compares only the id and the fields that were sent: for { stage: 'won' } the check looks for {
  // id, stage: 'won' }. Edits that a colleague made to other fields do not matter.
  crmUpdateDeal: (id: string, change: Partial<DealForm>) =>
    patch(path`/crm/deals/${id}`, change, appliedIfSaved<CrmDeal>({ id, ...change }, fetchDeals)),
  crmArchiveDeal: (id: Id) => del(path`/crm/deals/${id}`, undefined, appliedIfRemoved(id, fetchDeals)),
  crmCreateActivity: (activity: ActivityForm) => post(path`/crm/activities`, activity),
  crmUpdateActivity: (id: Id, change: { done: boolean }) =>
    patch(path`/crm/activities/${id}`, change, {
      // Needs both the id and the requested state. If the activity is no longer in the list, the
      // change counts as not applied.
      wasApplied: async () =>
        (await fetchActivities()).some((activity) => activity.id === id && activity.done === change.done),
    }),
  crmDeleteActivity: (id: Id) => del(path`/crm/activities/${id}`, undefined, appliedIfRemoved(id, fetchActivities)),
}
