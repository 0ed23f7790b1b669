import { anyRecord, createdRecord, responseWith, rows } from '../responseChecks.ts'
import type { WriteOptions } from '../write.ts'
import type {
  BatchAction,
  BatchDecision,
  BillingCycle,
  CycleClosure,
  CycleSummary,
  CycleTrial,
  ImportBatch,
  ImportOptions,
  ImportRowDetail,
  ImportSummary,
  NewCycle,
  NewImport,
} from './batchRecords.ts'
import { appliedIfSaved, createListCall, get, patch, path, post } from './call.ts'
import type {
  ApiConnection,
  ApiConnectionAccess,
  ApiEvent,
  ConnectionTerms,
  SavedConnection,
} from './connectionRecords.ts'
import { invoicingUrl } from './invoicingRequest.ts'
import type {
  ContractAction,
  ContractSummary,
  ContractToSave,
  InvoiceSchedule,
  NewSchedule,
  RecurringContract,
} from './recurringRecords.ts'
import type { Revision } from './setupRecords.ts'

type Created = { id: string }

/** The states that show that an action was carried out. Empty for `refresh`, which does not change the state. */
const STATES_AFTER: Record<BatchAction | ContractAction, string[]> = {
  refresh: [],
  approve: ['approved', 'done', 'released'],
  cancel: ['cancelled'],
  pause: ['paused'],
  resume: ['active'],
}

/**
 * Returns the write options for an action that changes a record's state, such as an approval. Sending the action twice
 * is safe, because the server rejects an action on an outdated revision.
 */
const writeOptionsForAction = (
  action: keyof typeof STATES_AFTER,
  fetchRecord: () => Promise<{ id: string; state: string }>,
): WriteOptions<Created> => ({
  idempotent: true,
  wasApplied: STATES_AFTER[action].length
    ? async () => {
        const { id, state } = await fetchRecord()
        if (STATES_AFTER[action].includes(state)) return { id }
        // If the state is still the same, the approval may be lost, or the server may still be issuing many invoices.
        if (action === 'approve') throw new Error('Not approved yet')
        return false
      }
    : undefined,
})

type Page<Item> = { items: Item[]; pages?: number }

/** Calls for everything that creates many invoices at once, or creates them automatically. */
export const bulkCalls = {
  imports: (page = 1) => get(path`/imports?page=${page}`, responseWith<Page<ImportSummary>>({ items: 'rows' })),
  importDetail: (id: string, page = 1) =>
    get(path`/imports/${id}?page=${page}`, responseWith<ImportBatch>({ files: 'list', totals: 'rows', rows: 'rows' })),
  importRow: (id: string, position: number) =>
    get(path`/imports/${id}/rows/${position}`, responseWith<ImportRowDetail>({ items: 'rows', taxes: 'rows' })),
  importOptions: (page = 1) =>
    get(path`/import-options?page=${page}`, responseWith<ImportOptions>({ files: 'rows', readers: 'rows' })),
  prepareImport: (batch: NewImport) => post(path`/imports`, batch, { response: createdRecord<Created> }),
  importAction: (id: string, action: BatchAction, body: BatchDecision) =>
    post(path`/imports/${id}/${action}`, body, {
      ...writeOptionsForAction(action, () => bulkCalls.importDetail(id)),
      response: anyRecord<Partial<Created>>,
    }),

  contracts: createListCall(path`/contracts`, responseWith<Page<ContractSummary>>({ items: 'rows' })),
  contract: (id: string, page = 1) =>
    get(path`/contracts/${id}?page=${page}`, responseWith<RecurringContract>({ documents: 'rows', history: 'rows' })),
  saveContract: (form: ContractToSave) => post(path`/contracts`, form, { response: createdRecord<Created> }),
  contractAction: (id: string, action: ContractAction, body: { revision: Revision; confirmed: true }) =>
    post(
      path`/contracts/${id}/${action}`,
      body,
      writeOptionsForAction(action, () => bulkCalls.contract(id)),
    ),

  cycles: () => get(path`/cycles`, rows<CycleSummary>),
  cycle: (id: string, exceptions = false, page = 1) =>
    get(
      path`/cycles/${id}?exceptions=${String(exceptions)}&page=${page}`,
      responseWith<BillingCycle>({ totals: 'rows', issues: 'rows', examples: 'rows' }),
    ),
  cycleTrial: (id: string) =>
    get(path`/cycles/${id}/trial`, responseWith<CycleTrial>({ totalsByCurrency: 'rows', anomalies: 'rows' })),
  cycleClosure: (id: string) => get(path`/cycles/${id}/closure`, responseWith<CycleClosure>({ byCurrency: 'rows' })),
  cycleExceptionsCsv: (id: string) => invoicingUrl(path`/cycles/${id}/exceptions.csv`),
  createCycle: (form: NewCycle) => post(path`/cycles`, form, { idempotent: true, response: createdRecord<Created> }),
  cycleAction: (id: string, action: BatchAction, body: BatchDecision) =>
    post(
      path`/cycles/${id}/${action}`,
      body,
      writeOptionsForAction(action, () => bulkCalls.cycle(id)),
    ),

  schedules: () => get(path`/schedules`, rows<InvoiceSchedule>),
  schedule: (form: NewSchedule, wasApplied: WriteOptions['wasApplied']) => post(path`/schedules`, form, { wasApplied }),
  setSchedule: (id: string, active: boolean) =>
    patch(
      path`/schedules/${id}`,
      { active },
      appliedIfSaved({ id, active }, () => bulkCalls.schedules()),
    ),

  apiConnections: () => get(path`/api-connections`, rows<ApiConnection>),
  saveApiConnection: (form: ConnectionTerms & { confirmed: true }) =>
    post(path`/api-connections`, form, { response: responseWith<SavedConnection>({ connection: 'record' }) }),
  apiEvents: (id: string) => get(path`/api-connections/${id}/events`, rows<ApiEvent>),
  rotateApi: (id: string) =>
    post(path`/api-connections/${id}/rotate`, {}, { response: responseWith<ApiConnectionAccess>({ key: 'text' }) }),
  retryApi: (id: string, reference: string) =>
    post(
      path`/api-connections/${id}/retry`,
      { reference },
      {
        wasApplied: async () =>
          (await bulkCalls.apiEvents(id)).some((event) => event.reference === reference && event.state !== 'review'),
      },
    ),
}
