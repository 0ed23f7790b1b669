/*
 * Turns the stored pipeline into the rows and figures of the CRM workspace. Stored records refer
 * to each other as objects; the row functions replace those references with ids and names and drop
 * the internal fields. The workspace filters deals and activities by owner and search text, then
 * narrows the deals to one currency before adding up any amounts.
 */
import { foldForSearch } from '#base/text.ts'
import { hasPermission } from '#core/access.ts'
import type { CrmActivity, CrmDeal, CrmWorkspaceData } from '#core/api/crm.ts'
import { CRM_STAGES, isOpenStage } from '#workspaces/shared/crm.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { type Activity, customerOf, type Deal } from './records.ts'
import { pipelineOf } from './seed.ts'

const customerNameOf = (deal: Deal) => deal.customer?.name ?? deal.prospect

/** Whether the activity still has to be done. A note, or a call that was only written down, does not. */
export const isPendingTask = ({ done, kind, dueDate }: Activity) => !done && (kind === 'task' || dueDate !== null)

/** Pass only the activities of this deal. */
export function dealRow(deal: Deal, activities: readonly Activity[] = []): CrmDeal {
  // The renamed fields are taken out so that they don't reach the response. A new internal field
  // of `Deal` has to be listed here too.
  const { customer, prospect: _name, createdOn: _day, archived: _gone, ...fields } = deal
  return {
    ...fields,
    customerId: customer?.id ?? null,
    customerName: customerNameOf(deal),
    weightedCents: Math.round((deal.amountCents * deal.probability) / 100),
    pendingTasks: activities.filter(isPendingTask).length,
  }
}

function activityRow(activity: Activity): CrmActivity {
  const { deal, customer: _own, createdOn: _day, ...fields } = activity
  // A deal for a prospect has no customer record, so the prospect's name is used next. Archived
  // deals still supply their title and name.
  const customerName = customerOf(activity)?.name ?? deal?.prospect ?? ''
  return { ...fields, customerName, dealId: deal?.id ?? null, dealTitle: deal?.title ?? '' }
}

const sumAmounts = (deals: CrmDeal[]) => sumOf(deals, (deal) => deal.amountCents)
const sumWeighted = (deals: CrmDeal[]) => sumOf(deals, (deal) => deal.weightedCents)
/**
 * Removes the empty name, which stands for a record without an owner.
 */
const sortedUnique = (names: string[]) => [...new Set(names)].filter(Boolean).sort((a, b) => a.localeCompare(b))
const sellerOf = ({ owner }: CrmDeal) => owner || 'Sin asignar'

/**
 * Pass deals of a single currency, because the amounts are simply added. `weightedCents` covers
 * open deals only, so a won deal counts in `wonCents` alone.
 */
function dealFigures(deals: CrmDeal[]) {
  const open = deals.filter(({ stage }) => isOpenStage(stage))
  const wonCents = sumAmounts(deals.filter(({ stage }) => stage === 'won'))
  return { openCount: open.length, openCents: sumAmounts(open), weightedCents: sumWeighted(open), wonCents }
}

/**
 * The two ratios are null when there is nothing to divide by. With one won and one lost deal the
 * win rate is 50. Each pending task falls into exactly one of the three groups, and a task without
 * a day counts as upcoming.
 */
function kpisOf(deals: CrmDeal[], activities: Activity[], today: string) {
  const figures = dealFigures(deals)
  const closed = deals.length - figures.openCount
  const wonCount = deals.filter(({ stage }) => stage === 'won').length
  const days = activities.filter(isPendingTask).map(({ dueDate }) => dueDate)
  return {
    ...figures,
    wonCount,
    avgTicketCents: figures.openCount ? Math.round(figures.openCents / figures.openCount) : null,
    winRatePct: closed ? Math.round((wonCount / closed) * 100) : null,
    overdueTasks: days.filter((day) => day && day < today).length,
    todayTasks: days.filter((day) => day === today).length,
    upcomingTasks: days.filter((day) => !day || day > today).length,
  }
}

/**
 * Pending activities come before done ones. The "9" sorts after a date such as 2026-06-18, so
 * activities without a due date come last in their group.
 */
const soonestFirst = (a: Activity, b: Activity) =>
  Number(a.done) - Number(b.done) || (a.dueDate ?? '9').localeCompare(b.dueDate ?? '9')

/**
 * Returns the pipeline for the filters. The lists of currencies and owners ignore the filters, so that the user can
 * select another currency or owner.
 */
export function crmWorkspace({ demo, session, today, filters }: Scope): CrmWorkspaceData {
  const pipeline = pipelineOf(session.organization, demo)
  const [moneda, owner, wanted] = [filters.moneda || 'ARS', filters.owner, foldForSearch(filters.q?.trim() ?? '')]
  // An empty search matches everything, since every text includes the empty string. The owner has
  // to match exactly. The line break keeps the end of one text from running into the next.
  const passes = (owners: unknown[], ...texts: string[]) =>
    (!owner || owners.includes(owner)) && foldForSearch(texts.join('\n')).includes(wanted)

  const active = pipeline.deals.filter(({ archived }) => !archived)
  // Grouped before filtering, so the number of pending tasks of a deal doesn't depend on the
  // search.
  const byDeal = Map.groupBy(pipeline.activities, ({ deal }) => deal)
  const deals = active
    .filter((deal) => passes([deal.owner], deal.title, customerNameOf(deal)))
    .map((deal) => dealRow(deal, byDeal.get(deal)))
    .reverse()
  // Include all activities of the listed deals, because a deal's drawer shows the activities from this list.
  const activities = pipeline.activities.toReversed().filter((activity) => {
    const { title, dealTitle, customerName } = activityRow(activity)
    // The deal's owner, title and customer name count as well as the activity's own owner and
    // title. An activity is therefore listed whenever its deal is.
    return passes([activity.owner, activity.deal?.owner], title, dealTitle, customerName)
  })
  // Only the money figures depend on the currency. The list of deals keeps all currencies, and the
  // task counts include activities of any deal.
  const counted = deals.filter(({ currency }) => currency === moneda)

  // Sorting in place is fine here, because `activities` is a filtered copy. Activities that tie
  // stay newest first.
  return {
    moneda,
    canEdit: hasPermission(session.user.access, 'editar_datos'),
    hoy: today,
    monedas: sortedUnique(['ARS', ...active.map(({ currency }) => currency)]),
    owners: sortedUnique([...active, ...pipeline.activities].map((record) => record.owner)),
    deals,
    activities: activities.sort(soonestFirst).map(activityRow),
    kpis: kpisOf(counted, activities, today),
    stages: CRM_STAGES.map(({ id, label }) => {
      // A stage without deals is still returned, with totals of 0.
      const own = counted.filter(({ stage }) => stage === id)
      return { id, label, open: isOpenStage(id), totalCents: sumAmounts(own), weightedCents: sumWeighted(own) }
    }),
    byOwner: [...Map.groupBy(counted, sellerOf)]
      .map(([name, own]) => ({ owner: name, ...dealFigures(own) }))
      .sort((a, b) => b.weightedCents - a.weightedCents),
  }
}
