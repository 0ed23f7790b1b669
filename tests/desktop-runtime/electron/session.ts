import { EventEmitter } from 'node:events'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { BrowserContext } from 'playwright'
import { CookieJar } from 'tough-cookie'
import { TEST_TIME_ZONE } from '#scripts/chromium.ts'
import { STEP_LIMIT_MS } from '#tests/support/timeouts.ts'
import type { ElectronApi, Machine } from '../machine.ts'
import { startGateway } from '../pages/gateway.ts'
import { fetchWithSessionCookies } from './session-fetch.ts'

type Handler<Setter extends keyof Electron.Session> = Electron.Session[Setter] extends (handler: infer Given) => void
  ? Given
  : never
type SchemeHandler = (request: Request) => Response | Promise<Response>
type RequestFilter = (
  details: Electron.OnBeforeRequestListenerDetails,
  callback: (response: Electron.CallbackResponse) => void,
) => void

export class Session
  extends EventEmitter
  implements ElectronApi<Electron.Session, 'protocol' | 'cookies' | 'webRequest'>
{
  readonly jar: CookieJar
  schemeHandler: SchemeHandler | undefined
  requestFilter: RequestFilter | undefined
  permissionCheck: Handler<'setPermissionCheckHandler'> = null
  permissionRequest: Handler<'setPermissionRequestHandler'> = null
  readonly protocol = {
    handle: (scheme: string, handler: SchemeHandler) => {
      if (scheme !== this.#machine.scheme) throw new Error(`The scheme "${scheme}" was not registered as privileged.`)
      this.schemeHandler = handler
    },
  } satisfies ElectronApi<Electron.Protocol>
  readonly cookies = {
    flushStore: async () => this.#saveCookies(),
    /** Returns the cookies in `jar` and those that Chromium keeps itself. */
    get: async () => {
      const stored = (await this.jar.store.getAllCookies()).map(({ key, value, domain, path }) => {
        return { name: key, value, domain: domain ?? '', path: path ?? '/' }
      })
      const cookies = [...stored, ...((await (await this.#context)?.cookies()) ?? [])]
      return cookies.map((cookie) => ({ ...cookie, sameSite: 'lax' as const }))
    },
    remove: async (url: string, name: string) => {
      const { hostname, pathname } = new URL(url)
      await this.jar.store.removeCookie(hostname, pathname, name)
      await (await this.#context)?.clearCookies({ name, domain: hostname })
    },
  } satisfies ElectronApi<Electron.Cookies>
  readonly webRequest = {
    onBeforeRequest: (first: Electron.WebRequestFilter | RequestFilter | null, second?: RequestFilter | null) => {
      this.requestFilter = (typeof first === 'function' ? first : second) ?? undefined
    },
    onBeforeSendHeaders() {},
    onErrorOccurred() {},
  } satisfies ElectronApi<Electron.WebRequest>
  readonly #machine: Machine
  /** The folder in which a persistent partition stores its cookies and local storage. */
  readonly #folder: string | undefined
  #proxy: string | undefined
  #context: Promise<BrowserContext> | undefined

  constructor(machine: Machine, partition: string) {
    super()
    this.#machine = machine
    const name = partition.match(/^persist:(.+)/)?.[1]
    this.#folder = name && join(machine.paths.get('userData') ?? '', 'Partitions', name)
    if (this.#folder) mkdirSync(this.#folder, { recursive: true })
    const stored = this.#storedFile('cookies.json')
    this.jar = stored ? CookieJar.deserializeSync(readFileSync(stored, 'utf8')) : new CookieJar()
  }

  #storedFile(file: string) {
    return this.#folder && existsSync(join(this.#folder, file)) ? join(this.#folder, file) : undefined
  }

  #saveCookies() {
    const all = this.jar.serializeSync()
    if (!this.#folder || !all) return
    // Cookies without an expiry date end with the program.
    const cookies = all.cookies.filter(({ expires, maxAge }) => expires || maxAge)
    writeFileSync(join(this.#folder, 'cookies.json'), JSON.stringify({ ...all, cookies }))
  }

  fetch = (input: string | Request, init?: RequestInit) => fetchWithSessionCookies(this.#machine, this.jar, input, init)
  /** Clears the local storage of the open pages, or the cookies. */
  clearStorageData = async ({ storages = ['cookies'] }: Electron.ClearStorageDataOptions = {}) => {
    if (storages.includes('cookies')) await this.jar.removeAllCookies()
    if (!storages.includes('localstorage')) return
    for (const page of (await this.#context)?.pages() ?? [])
      await page.evaluate(() => localStorage.clear()).catch(() => {})
  }
  closeAllConnections = async () => {}

  setPermissionCheckHandler(handler: Handler<'setPermissionCheckHandler'>) {
    this.permissionCheck = handler
  }

  setPermissionRequestHandler(handler: Handler<'setPermissionRequestHandler'>) {
    this.permissionRequest = handler
  }

  async setProxy({ proxyRules }: Electron.ProxyConfig) {
    if (this.#context) throw new Error('The stand-in takes a proxy only before the first page of a session opens.')
    this.#proxy = proxyRules
  }

  context() {
    this.#context ??= this.#openContext()
    return this.#context
  }

  async #openContext() {
    const browser = await this.#machine.browser()
    const context = await browser.newContext({
      proxy: { server: this.#proxy ?? (await startGateway(this.#machine, this, browser)) },
      ignoreHTTPSErrors: true,
      locale: 'es-AR',
      timezoneId: TEST_TIME_ZONE,
      storageState: this.#storedFile('storage.json'),
    })
    context.setDefaultTimeout(STEP_LIMIT_MS)
    return context
  }

  async save() {
    this.#saveCookies()
    if (this.#folder) await (await this.#context)?.storageState({ path: join(this.#folder, 'storage.json') })
  }
}

export function getOrCreateSession(machine: Machine, partition: string) {
  const session = machine.sessions.get(partition) ?? new Session(machine, partition)
  machine.sessions.set(partition, session)
  return session
}
