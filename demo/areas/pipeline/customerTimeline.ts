/*
 * Builds the page of one customer: a summary, the deals and a timeline that mixes invoices, deals
 * and activities. The records are picked from the company's trade and from the pipeline, turned
 * into entries of one common shape, and sorted together by date.
 */
import { hasPermission } from '#core/access.ts'
import type { CustomerCrm360, CustomerTimelineEntry } from '#core/api/crm.ts'
import { isOpenStage, stageOf } from '#workspaces/shared/crm.ts'
import { companyOf } from '../../company/company.ts'
import { sortNewestFirst } from '../../company/sums.ts'
import { billedCents } from '../../company/trade/calculations.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { formatVoucherNumber, isBilled, voucherType } from '../../company/trade/vouchers.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { type Activity, customerOf, type Deal } from './records.ts'
import { pipelineOf } from './seed.ts'
import { dealRow, isPendingTask } from './views.ts'
import { findCustomer } from './writes.ts'

/**
 * The source is part of the id because records from different lists share one timeline and could
 * have the same `refId`.
 */
const sourceFields = (source: CustomerTimelineEntry['source'], refId: string) => ({
  id: `${source}-${refId}`,
  source,
  refId,
})

const timelineEntryFromInvoice = (invoice: Invoice): CustomerTimelineEntry => ({
  ...sourceFields('invoice', invoice.id),
  title: `${voucherType(invoice.type)?.name} ${formatVoucherNumber(invoice)}`,
  date: invoice.date,
  amountCents: billedCents(invoice),
  currency: invoice.currency,
})

const timelineEntryFromDeal = ({
  id,
  title,
  stage,
  amountCents,
  currency,
  createdOn,
}: Deal): CustomerTimelineEntry => ({
  ...sourceFields('deal', id),
  title,
  amountCents,
  currency,
  detail: stageOf(stage).label,
  date: createdOn,
})

/**
 * The entry is placed by the day the activity was written down. `dueDate` is passed on separately
 * and doesn't affect the order.
 */
const timelineEntryFromActivity = ({
  id,
  kind,
  title,
  body,
  done,
  dueDate,
  createdOn,
}: Activity): CustomerTimelineEntry => ({
  ...sourceFields('activity', id),
  kind,
  title,
  done,
  dueDate,
  detail: body,
  date: createdOn,
})

export function customerTimeline({ demo, session, matches }: Scope, id: string): CustomerCrm360 {
  const { trade } = companyOf(session.organization, demo)
  const pipeline = pipelineOf(session.organization, demo)
  const customer = findCustomer(trade, id)
  // Customers are compared as objects, not by id. This works because deals and activities hold the
  // customer object of the trade itself.
  const deals = pipeline.deals.filter((deal) => deal.customer === customer && !deal.archived)
  // An activity with a deal takes the customer of that deal. Activities of archived deals are
  // included, so they still count as pending tasks and appear in the timeline.
  const activities = pipeline.activities.filter((activity) => customerOf(activity) === customer)
  const invoices = trade.invoices.filter(
    (invoice) => invoice.customer === customer && matches(invoice) && isBilled(invoice),
  )
  // Activities without a deal end up under `null`, which isn't looked up below. A deal without
  // activities gets `undefined`, and `dealRow` then uses an empty list.
  const byDeal = Map.groupBy(activities, ({ deal }) => deal)
  return {
    summary: {
      openDeals: deals.filter(({ stage }) => isOpenStage(stage)).length,
      wonDeals: deals.filter(({ stage }) => stage === 'won').length,
      pendingTasks: activities.filter(isPendingTask).length,
    },
    canEdit: hasPermission(session.user.access, 'editar_datos'),
    deals: deals.map((deal) => dealRow(deal, byDeal.get(deal))).reverse(),
    timeline: sortNewestFirst(
      [
        ...invoices.map(timelineEntryFromInvoice),
        ...deals.map(timelineEntryFromDeal),
        ...activities.map(timelineEntryFromActivity),
      ],
      ({ date }) => date,
    ),
  }
}
