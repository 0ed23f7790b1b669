import { replyWith } from './answers.ts'
import { ask, del, get, patch, path, post, put, withQuery } from './call.ts'
import type { Fields, Id, VersionedChange } from './commonRecords.ts'
import type {
  ConnectionAccount,
  ConnectionRequest,
  ConnectionSiteList,
  JobSchedule,
  Platform,
  ScraperRecord,
  SecureConnection,
  SftpConnection,
  SyncJob,
  WaitingConnection,
} from './platformRecords.ts'
import { apiRequest, jsonBody } from './request.ts'

const withId = replyWith<SecureConnection>({ id: 'text' })

/** `cuenta` is an account's id, or `nueva` for one more. */
type AccountChoice = { cuenta?: string; nombre?: string }

export const platformCalls = {
  platforms: () => get<Platform[]>(path`/platforms`),
  connectedPlatforms: () => get<Platform[]>(path`/platforms?connected=1`),
  entities: () => get(path`/entities`),

  waitingConnections: () => get<WaitingConnection[]>(path`/connections/waiting`),
  saveConnection: (platform: string, values: Record<string, string>, account: AccountChoice = {}) =>
    apiRequest<{ cuenta?: string }>(withQuery(path`/connections/${platform}`, account, 'truthy'), {
      method: 'PUT',
      ...jsonBody(values),
      once: account.cuenta === 'nueva',
    }),
  /** Another account may take the place of the main one, and a repeated request would remove that as well. */
  deleteConnection: (platform: string, account?: string) =>
    account
      ? del(path`/connections/${platform}?cuenta=${account}`)
      : apiRequest(path`/connections/${platform}`, { method: 'DELETE', once: true }),
  accounts: (platform: string) => get<ConnectionAccount[]>(path`/connections/${platform}/accounts`),
  renameAccount: (platform: string, cuenta: string, nombre: string) =>
    patch(path`/connections/${platform}/accounts`, { cuenta, nombre }),
  connectionSites: (platform: string) => get<ConnectionSiteList>(path`/connections/${platform}/sites`),
  saveConnectionSites: (platform: string, sitios: string[]) => put(path`/connections/${platform}/sites`, { sitios }),
  scrapers: () => get<ScraperRecord[]>(path`/scrapers`),
  updateScraper: (platform: string, change: VersionedChange) => patch(path`/scrapers/${platform}`, change),

  sftpConnections: () => get<Pick<SftpConnection, 'nombre' | 'host'>[]>(path`/sftp/conexiones`),
  saveSftpConnection: (connection: SftpConnection) => put(path`/sftp/conexiones`, connection),
  /** It opens a form, and an empty one too many holds nothing. */
  createSecureConnection: (origin: { workerRequestId: Id }) =>
    post<SecureConnection>(path`/secure-connections`, origin, { answer: withId, seen: async () => false }),
  secureConnection: (id: Id) => get<SecureConnection>(path`/secure-connections/${id}`),
  saveSecureConnection: (id: Id, values: Fields) => put(path`/secure-connections/${id}`, { values }),
  detectSecureConnectionFingerprint: (id: Id, values: Fields) =>
    ask<{ huella: string }>(path`/secure-connections/${id}/huella`, { values }),

  requests: () => get<ConnectionRequest[]>(path`/requests`),
  request: (id: Id) => get<ConnectionRequest>(path`/requests/${id}`),
  cancelRequest: (id: Id) => del(path`/requests/${id}`),

  jobs: () => get<SyncJob[]>(path`/jobs`),
  job: (id: Id) => get<SyncJob>(path`/jobs/${id}`),
  runJob: (platform: string, params: Fields) => post<{ job_id: string }>(path`/jobs`, { platform, params }),
  cancelJob: (id: Id) => post(path`/jobs/${id}/cancel`, undefined, { keyed: true }),
  schedules: () => get<JobSchedule[]>(path`/schedules`),
  updateSchedule: (id: Id, change: Fields) => patch(path`/schedules/${id}`, change),
  deleteSchedule: (id: Id) => del(path`/schedules/${id}`),
}
