import { anyRecord, anyReply, madeRecord, names, replyWith, rows } from './answers.ts'
import { ask, del, get, patch, patchVersion, path, post, put, removes, withQuery } from './call.ts'
import type { Fields, Id, VersionedChange } from './commonRecords.ts'
import type { Newest } from './newest.ts'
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

/** `cuenta` is an account's id, or `nueva` for one more. */
type AccountChoice = { cuenta?: string; nombre?: string }

const accounts = (platform: string) => get(path`/connections/${platform}/accounts`, rows<ConnectionAccount>)
const scrapers = () => get(path`/scrapers`, rows<ScraperRecord>)
const request = (id: Id) => get(path`/requests/${id}`, replyWith<ConnectionRequest>({}))
const jobs = () => get(path`/jobs`, names<SyncJob>)
const schedules = () => get(path`/schedules`, rows<JobSchedule>)

export const platformCalls = {
  platforms: () => get(path`/platforms`, names<Platform>),
  connectedPlatforms: () => get(path`/platforms?connected=1`, names<Platform>),
  entities: () => get(path`/entities`, anyReply),

  waitingConnections: () => get(path`/connections/waiting`, rows<WaitingConnection>),
  saveConnection: (platform: string, values: Record<string, string>, account: AccountChoice = {}) =>
    put(withQuery(path`/connections/${platform}`, account, 'truthy'), values, {
      answer: anyRecord<{ cuenta?: string }>,
      once: account.cuenta === 'nueva',
      secret: true,
    }),
  /**
   * Another account may take the place of the main one, and a repeated request would remove that as well. `known` is how
   * many there were.
   */
  deleteConnection: (platform: string, account?: string, known = 0) =>
    del(account ? path`/connections/${platform}?cuenta=${account}` : path`/connections/${platform}`, undefined, {
      once: !account,
      seen: async () => (await accounts(platform)).length < known,
    }),
  accounts,
  renameAccount: (platform: string, cuenta: string, nombre: string) =>
    patch(path`/connections/${platform}/accounts`, { cuenta, nombre }),
  connectionSites: (platform: string) =>
    get(path`/connections/${platform}/sites`, replyWith<ConnectionSiteList>({ sitios: 'list' })),
  saveConnectionSites: (platform: string, sitios: Newest<string[]>) =>
    put(path`/connections/${platform}/sites`, { sitios }),
  scrapers,
  updateScraper: ({ plataforma, version }: Pick<ScraperRecord, 'plataforma' | 'version'>, change: VersionedChange) =>
    patchVersion(
      path`/scrapers/${plataforma}`,
      change,
      async () => (await scrapers()).find((one) => one.plataforma === plataforma),
      version,
    ),

  sftpConnections: () => get(path`/sftp/conexiones`, rows<Pick<SftpConnection, 'nombre' | 'host'>>),
  saveSftpConnection: (connection: SftpConnection) => put(path`/sftp/conexiones`, connection, { secret: true }),
  /** It opens a form, and an empty one too many holds nothing. */
  createSecureConnection: (origin: { workerRequestId: Id }) =>
    post(path`/secure-connections`, origin, { answer: madeRecord<SecureConnection>, seen: async () => false }),
  secureConnection: (id: Id) => get(path`/secure-connections/${id}`, replyWith<SecureConnection>({})),
  saveSecureConnection: (id: Id, values: Fields) => put(path`/secure-connections/${id}`, { values }, { secret: true }),
  detectSecureConnectionFingerprint: (id: Id, values: Fields) =>
    ask(path`/secure-connections/${id}/huella`, { values }, anyRecord<{ huella?: string }>),

  requests: () => get(path`/requests`, rows<ConnectionRequest>),
  request,
  cancelRequest: (id: Id) =>
    del(path`/requests/${id}`, undefined, { seen: async () => (await request(id)).estado === 'cancelada' }),

  jobs,
  job: (id: Id) => get(path`/jobs/${id}`, replyWith<SyncJob>({})),
  /** `earlier` are the runs that are known. After a lost answer a new one is this one, and nobody starts a second. */
  runJob: (platform: string, params: Fields, earlier?: SyncJob[]) =>
    post(
      path`/jobs`,
      { platform, params },
      {
        answer: replyWith<{ job_id: string }>({}),
        seen:
          earlier &&
          (async () => {
            const last = (await jobs()).find((job) => job.platform === platform)
            return last && earlier.every(({ id }) => id !== last.id) && { job_id: last.id }
          }),
      },
    ),
  cancelJob: (id: Id) => post(path`/jobs/${id}/cancel`, undefined, { keyed: true }),
  schedules,
  /** `params` replace the stored ones whole. */
  updateSchedule: (id: Id, params: Newest<Fields>) => patch(path`/schedules/${id}`, { params }),
  deleteSchedule: (id: Id) => del(path`/schedules/${id}`, undefined, removes(id, schedules)),
}
