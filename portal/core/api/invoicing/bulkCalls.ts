import { recordIn, replyWith } from '../answers.ts'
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
import { get, listAt, patch, path, post } from './call.ts'
import type {
  ApiConnection,
  ApiConnectionAccess,
  ApiEvent,
  ConnectionTerms,
  SavedConnection,
} from './connectionRecords.ts'
import { invoicingRequest, invoicingUrl } from './invoicingRequest.ts'
import type {
  ContractAction,
  ContractSave,
  ContractSummary,
  InvoiceSchedule,
  NewSchedule,
  RecurringContract,
} from './recurringRecords.ts'
import type { Revision } from './setupRecords.ts'

type Created = { id: string }
type Page<Item> = { items: Item[]; pages?: number }

/** Whatever prepares many invoices, or prepares them by itself. */
export const bulkCalls = {
  imports: (page = 1) => get<Page<ImportSummary>>(path`/imports?page=${page}`),
  importDetail: (id: string, page = 1) => get<ImportBatch>(path`/imports/${id}?page=${page}`),
  importRow: (id: string, position: number) =>
    invoicingRequest<ImportRowDetail>(path`/imports/${id}/rows/${position}`, { ownsError: true }),
  importOptions: (page = 1) => get<ImportOptions>(path`/import-options?page=${page}`),
  prepareImport: (batch: NewImport) => post<Created>(path`/imports`, batch),
  importAction: (id: string, action: BatchAction, body: BatchDecision) =>
    post<Created>(path`/imports/${id}/${action}`, body),

  contracts: listAt<Page<ContractSummary>>(path`/contracts`),
  contract: (id: string, page = 1) => get<RecurringContract>(path`/contracts/${id}?page=${page}`),
  saveContract: (form: ContractSave) => post<Created>(path`/contracts`, form, { keyed: true }),
  contractAction: (id: string, action: ContractAction, body: { revision: Revision; confirmed: true }) =>
    post(path`/contracts/${id}/${action}`, body),

  cycles: () => get<CycleSummary[]>(path`/cycles`),
  cycle: (id: string, exceptions = false, page = 1) =>
    get<BillingCycle>(path`/cycles/${id}?exceptions=${String(exceptions)}&page=${page}`),
  cycleTrial: (id: string) => get<CycleTrial>(path`/cycles/${id}/trial`),
  cycleClosure: (id: string) => get<CycleClosure>(path`/cycles/${id}/closure`),
  cycleExceptionsCsv: (id: string) => invoicingUrl(path`/cycles/${id}/exceptions.csv`),
  createCycle: (form: NewCycle) => post<Created>(path`/cycles`, form, { keyed: true }),
  cycleAction: (id: string, action: BatchAction, body: BatchDecision) => post(path`/cycles/${id}/${action}`, body),

  schedules: () => get<InvoiceSchedule[]>(path`/schedules`),
  schedule: (form: NewSchedule) => post(path`/schedules`, form),
  setSchedule: (id: string, active: boolean) => patch(path`/schedules/${id}`, { active }),

  apiConnections: () => get<ApiConnection[]>(path`/api-connections`),
  saveApiConnection: (form: ConnectionTerms & { confirmed: true }) =>
    post<SavedConnection>(path`/api-connections`, form, { answer: recordIn('connection') }),
  apiEvents: (id: string) => get<ApiEvent[]>(path`/api-connections/${id}/events`),
  rotateApi: (id: string) =>
    post<ApiConnectionAccess>(path`/api-connections/${id}/rotate`, {}, { answer: replyWith({ key: 'text' }) }),
  retryApi: (id: string, reference: string) => post(path`/api-connections/${id}/retry`, { reference }),
}
