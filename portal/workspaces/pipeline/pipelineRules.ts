/*
 * Holds the state of the pipeline's controls and the pure functions that filter deals and tasks,
 * judge urgency and build the CSV export. Nothing here fetches data or reads the clock: the caller
 * passes in today's date.
 */
import type { CrmActivity, CrmDeal, CrmStage } from '#core/api/crm.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { type CsvFile, formatDecimalCell } from '#workspaces/shared/analytics/record/exports.ts'
import { isOpenStage, stageOf } from '#workspaces/shared/crm.ts'

/**
 * Besides 'all' and a single stage, 'open' covers the stages that `isOpenStage` accepts.
 */
export type DealFilter = 'all' | 'open' | CrmStage
type TaskFilter = 'pending' | 'overdue' | 'today' | 'done' | 'all'

export type PipelineControls = {
  view: 'kanban' | 'lista' | 'tareas' | 'embudo'
  /** The chosen currency. If undefined, that of the widget's data is used. */
  currency?: string
  owner: string
  /**
   * The search text exactly as typed. `usePipelineData` trims and defers it before it becomes part
   * of the query.
   */
  typed: string
  dealFilter: DealFilter
  taskFilter: TaskFilter
  activityFormOpen: boolean
}

export const INITIAL_CONTROLS: PipelineControls = {
  view: 'kanban',
  owner: '',
  typed: '',
  dealFilter: 'all',
  taskFilter: 'pending',
  activityFormOpen: false,
}

export const formatAmount = (cents: Cents | null, currency: string) => formatCents(cents, currency, '$ 0')

/**
 * Returns the offered values and the chosen one, even if the server no longer offers it. Otherwise the select could not
 * show the chosen value.
 */
export const includeChosenValue = (offered: readonly string[], chosen: string) =>
  !chosen || offered.includes(chosen) ? offered : [...offered, chosen]

export const filterDeals = (deals: readonly CrmDeal[], filter: DealFilter) =>
  deals.filter(({ stage }) => filter === 'all' || (filter === 'open' ? isOpenStage(stage) : stage === filter))

/**
 * The dates are compared as text, which works because 'YYYY-MM-DD' sorts in date order. On
 * '2026-05-10', a task due on '2026-05-09' is overdue, and one due on '2026-05-11' has no urgency
 * yet.
 */
export function urgencyOf({ done, dueDate }: CrmActivity, today: string) {
  if (done || !dueDate || dueDate > today) return undefined
  return dueDate === today ? 'today' : 'overdue'
}

export const filterActivities = (activities: readonly CrmActivity[], filter: TaskFilter, today: string) =>
  activities.filter(
    (activity) =>
      filter === 'all' || filter === (activity.done ? 'done' : 'pending') || filter === urgencyOf(activity, today),
  )

/**
 * The headers and the cells both come from this object, so they stay aligned, and the order of the
 * keys is the order of the columns. Do not use a whole number as a header, because JavaScript
 * would move such a key to the front.
 */
const CSV_COLUMNS: Record<string, (deal: CrmDeal) => string | null> = {
  Oportunidad: (deal) => deal.title,
  Cliente: (deal) => deal.customerName,
  Etapa: (deal) => stageOf(deal.stage).label,
  Moneda: (deal) => deal.currency,
  Importe: (deal) => formatDecimalCell(deal.amountCents / 100),
  'Probabilidad %': (deal) => formatDecimalCell(deal.probability, 0),
  Ponderado: (deal) => formatDecimalCell(deal.weightedCents / 100),
  'Cierre estimado': (deal) => deal.expectedClose,
  Responsable: (deal) => deal.owner,
  Origen: (deal) => deal.source,
}

/**
 * `currency` only names the file, as in `pipeline-crm-ars.csv`. It neither filters nor converts,
 * so pass deals that are already in that currency.
 */
export const createDealsCsv = (deals: readonly CrmDeal[], currency: string) =>
  ({
    name: `pipeline-crm-${currency.toLowerCase()}.csv`,
    dialect: 'semicolonQuoted',
    lines: [Object.keys(CSV_COLUMNS), ...deals.map((deal) => Object.values(CSV_COLUMNS).map((cell) => cell(deal)))],
  }) satisfies CsvFile
