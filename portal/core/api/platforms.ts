import {
  appliedIfRemoved,
  del,
  get,
  patch,
  patchVersionedRecord,
  path,
  post,
  postReadOnly,
  put,
  withQuery,
} from './call.ts'
import type { Fields, Id, VersionedChange } from './commonRecords.ts'
import type { MergedWithNewest } from './concurrentChanges.ts'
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
import { anyRecord, anyResponse, createdRecord, responseWith, rows, validRows } from './responseChecks.ts'

/** `cuenta` is the id of a saved login, or `nueva` to add another one. */
type AccountChoice = { cuenta?: string; nombre?: string }

const fetchAccounts = (platform: string) => get(path`/connections/${platform}/accounts`, rows<ConnectionAccount>)
const fetchScrapers = () => get(path`/scrapers`, rows<ScraperRecord>)
const fetchConnectionRequest = (id: Id) => get(path`/requests/${id}`, responseWith<ConnectionRequest>({}))
const fetchJobs = () => get(path`/jobs`, validRows<SyncJob>)
const fetchSchedules = () => get(path`/schedules`, rows<JobSchedule>)

export const platformCalls = {
  platforms: () => get(path`/platforms`, validRows<Platform>),
  connectedPlatforms: () => get(path`/platforms?connected=1`, validRows<Platform>),
  entities: () => get(path`/entities`, anyResponse),

  waitingConnections: () => get(path`/connections/waiting`, rows<WaitingConnection>),
  saveConnection: (platform: string, values: Record<string, string>, account: AccountChoice = {}) =>
    put(withQuery(path`/connections/${platform}`, account, 'truthy'), values, {
      response: anyRecord<{ cuenta?: string }>,
      notIdempotent: account.cuenta === 'nueva',
    }),
  /**
   * Deletes a saved login, by default the main one. Another login may then become the main one, so sending the request
   * twice could delete two logins.
   */
  deleteConnection: (platform: string, account?: string, accountCountBefore = 0) =>
    del(account ? path`/connections/${platform}?cuenta=${account}` : path`/connections/${platform}`, undefined, {
      notIdempotent: !account,
      wasApplied: async () => (await fetchAccounts(platform)).length < accountCountBefore,
    }),
  accounts: fetchAccounts,
  renameAccount: (platform: string, cuenta: string, nombre: string) =>
    patch(path`/connections/${platform}/accounts`, { cuenta, nombre }),
  connectionSites: (platform: string) =>
    get(path`/connections/${platform}/sites`, responseWith<ConnectionSiteList>({ sitios: 'list' })),
  saveConnectionSites: (platform: string, sitios: MergedWithNewest<string[]>) =>
    put(path`/connections/${platform}/sites`, { sitios }),
  scrapers: fetchScrapers,
  updateScraper: ({ plataforma, version }: Pick<ScraperRecord, 'plataforma' | 'version'>, change: VersionedChange) =>
    patchVersionedRecord(
      path`/scrapers/${plataforma}`,
      change,
      async () => (await fetchScrapers()).find((scraper) => scraper.plataforma === plataforma),
      version,
    ),

  sftpConnections: () => get(path`/sftp/conexiones`, rows<Pick<SftpConnection, 'nombre' | 'host'>>),
  saveSftpConnection: (connection: SftpConnection) => put(path`/sftp/conexiones`, connection),
  /** Another try is always safe: the call only creates an empty form. */
  createSecureConnection: (origin: { workerRequestId: Id }) =>
    post(path`/secure-connections`, origin, {
      response: createdRecord<SecureConnection>,
      idempotent: true,
      wasApplied: async () => false,
    }),
  secureConnection: (id: Id) => get(path`/secure-connections/${id}`, responseWith<SecureConnection>({})),
  saveSecureConnection: (id: Id, values: Fields) => put(path`/secure-connections/${id}`, { values }),
  detectSecureConnectionFingerprint: (id: Id, values: Fields) =>
    postReadOnly(path`/secure-connections/${id}/huella`, { values }, anyRecord<{ huella?: string }>),

  requests: () => get(path`/requests`, rows<ConnectionRequest>),
  request: fetchConnectionRequest,
  cancelRequest: (id: Id) =>
    del(path`/requests/${id}`, undefined, {
      wasApplied: async () => (await fetchConnectionRequest(id)).estado === 'cancelada',
    }),

  jobs: fetchJobs,
  job: (id: Id) => get(path`/jobs/${id}`, responseWith<SyncJob>({})),
  /** Starts a job. After a lost response, the platform's latest job is the new one, unless it is in `jobsBefore`. */
  runJob: (platform: string, params: Fields, jobsBefore?: SyncJob[]) =>
    post(
      path`/jobs`,
      { platform, params },
      {
        response: responseWith<{ job_id: string }>({}),
        wasApplied:
          jobsBefore &&
          (async () => {
            const last = (await fetchJobs()).find((job) => job.platform === platform)
            return last && jobsBefore.every(({ id }) => id !== last.id) && { job_id: last.id }
          }),
      },
    ),
  cancelJob: (id: Id) => post(path`/jobs/${id}/cancel`, undefined, { idempotent: true }),
  schedules: fetchSchedules,
  /** `params` replaces all stored parameters. */
  updateSchedule: (id: Id, params: MergedWithNewest<Fields>) => patch(path`/schedules/${id}`, { params }),
  deleteSchedule: (id: Id) => del(path`/schedules/${id}`, undefined, appliedIfRemoved(id, fetchSchedules)),
}
