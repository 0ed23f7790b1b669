import type { Fields } from '../commonRecords.ts'
import { get, listAt, patch, path, post } from './call.ts'
import { invoicingRequest, invoicingUrl } from './invoicingRequest.ts'

type Created = { id: string }
type BatchAction = 'refresh' | 'approve' | 'cancel'

/** Whatever prepares many invoices, or prepares them by itself. */
export const bulkCalls = {
  imports: (page = 1) => get(path`/imports?page=${page}`),
  importDetail: (id: string, page = 1) => get(path`/imports/${id}?page=${page}`),
  importRow: (id: string, position: number) =>
    invoicingRequest(path`/imports/${id}/rows/${position}`, { ownsError: true }),
  importOptions: (page = 1) => get(path`/import-options?page=${page}`),
  prepareImport: (batch: Fields) => post<Created>(path`/imports`, batch),
  importAction: (id: string, action: BatchAction, body: Fields) => post<Created>(path`/imports/${id}/${action}`, body),

  contracts: listAt(path`/contracts`),
  contract: (id: string, page = 1) => get(path`/contracts/${id}?page=${page}`),
  saveContract: (form: Fields) => post<Created>(path`/contracts`, form),
  contractAction: (id: string, action: 'pause' | 'resume' | 'cancel', body: Fields) =>
    post(path`/contracts/${id}/${action}`, body),

  cycles: () => get(path`/cycles`),
  cycle: (id: string, exceptions = false, page = 1) =>
    get(path`/cycles/${id}?exceptions=${String(exceptions)}&page=${page}`),
  cycleTrial: (id: string) => get(path`/cycles/${id}/trial`),
  cycleClosure: (id: string) => get(path`/cycles/${id}/closure`),
  cycleExceptionsCsv: (id: string) => invoicingUrl(path`/cycles/${id}/exceptions.csv`),
  createCycle: (form: Fields) => post<Created>(path`/cycles`, form),
  cycleAction: (id: string, action: BatchAction, body: Fields) => post(path`/cycles/${id}/${action}`, body),

  schedules: () => get(path`/schedules`),
  schedule: (form: Fields) => post(path`/schedules`, form),
  setSchedule: (id: string, active: boolean) => patch(path`/schedules/${id}`, { active }),

  apiConnections: () => get(path`/api-connections`),
  saveApiConnection: (form: Fields) => post(path`/api-connections`, form),
  apiEvents: (id: string) => get(path`/api-connections/${id}/events`),
  rotateApi: (id: string) => post(path`/api-connections/${id}/rotate`, {}),
  retryApi: (id: string, reference: string) => post(path`/api-connections/${id}/retry`, { reference }),
}
