/*
 * Builds sample deals, activities and pipeline data with fixed defaults, which a test overrides
 * through `some`.
 */
import type { CrmActivity, CrmDeal, CrmWorkspaceData } from '#core/api/crm.ts'
import { CRM_STAGES, isOpenStage } from '#workspaces/shared/crm.ts'

/**
 * A fixed day, so that results do not depend on the clock.
 */
export const TODAY = '2026-05-10'

/**
 * The defaults fit together: 15% of 150,050 cents is 22,507.5, rounded to 22,508. `weightedCents`
 * is not recalculated, so a test that overrides the amount or the probability must pass it too if
 * it matters.
 */
export const sampleCrmDeal = (id: string, some: Partial<CrmDeal> = {}): CrmDeal => ({
  id,
  title: `Abono ${id}`,
  customerId: null,
  customerName: '',
  stage: 'lead',
  amountCents: 150_050,
  currency: 'ARS',
  probability: 15,
  weightedCents: 22_508,
  expectedClose: null,
  owner: '',
  source: '',
  lostReason: '',
  notes: '',
  pendingTasks: 0,
  ...some,
})

/**
 * Without overrides the activity is pending but has no urgency, since it has no due date.
 */
export const sampleCrmActivity = (id: string, some: Partial<CrmActivity> = {}): CrmActivity => ({
  id,
  kind: 'call',
  title: `Llamar ${id}`,
  body: '',
  dueDate: null,
  done: false,
  customerName: '',
  dealId: null,
  dealTitle: '',
  owner: '',
  ...some,
})

/** Returns a pipeline whose totals are all 0, regardless of its deals. */
export const samplePipelineData = (some: Partial<CrmWorkspaceData> = {}): CrmWorkspaceData => ({
  moneda: 'ARS',
  canEdit: true,
  hoy: TODAY,
  monedas: ['ARS'],
  owners: [],
  deals: [],
  activities: [],
  kpis: {
    openCents: 0,
    openCount: 0,
    weightedCents: 0,
    avgTicketCents: null,
    wonCents: 0,
    wonCount: 0,
    winRatePct: null,
    overdueTasks: 0,
    todayTasks: 0,
    upcomingTasks: 0,
  },
  stages: CRM_STAGES.map(({ id, label }) => ({ id, label, open: isOpenStage(id), totalCents: 0, weightedCents: 0 })),
  byOwner: [],
  ...some,
})
