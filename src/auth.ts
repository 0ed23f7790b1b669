import { createHash, randomBytes } from 'node:crypto'
import { asRecord } from '#base/values.ts'
import { computeSignInCode } from '#core/computeSignInCode.ts'
import { NO_BROWSER } from './policy.ts'
import { type FetchRemote, jsonPostOptions, type RemoteRequest } from './session-fetch.ts'

const REQUEST_LIMIT_MS = 8000
const FIRST_POLL_MS = 500
const POLL_PAUSE_MS = 2000
const MAX_SIGN_IN_MS = 10 * 60_000
const NOT_CONFIRMED_YET = 202

const ALREADY_OPENING = 'El navegador ya se está abriendo. Esperá un momento.'
const NOT_OFFERED = 'El acceso desde el navegador todavía no está disponible. Volvé a intentar más tarde.'
const CANCELLED = 'Cancelaste el ingreso. Podés volver a intentarlo.'
const EXPIRED = 'El ingreso venció. Volvé a abrir el navegador desde la app.'
const NOT_COMPLETED = 'No pudimos completar el ingreso. Revisá tu conexión y volvé a intentar.'

type Options = {
  serverUrl: string
  fetchRemote: FetchRemote
  openBrowser(url: string): Promise<void>
  /** Called once the session has the server's cookie. */
  onSuccess(): Promise<void>
}

const randomSecret = () => randomBytes(32).toString('base64url')
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Runs one step of a sign-in. Rejects at once if the sign-in is cancelled, and with `failure` on any other error. */
function runSignInStep<Result>(
  cancelSignal: AbortSignal,
  failure: string,
  work: () => Promise<Result>,
): Promise<Result> {
  return new Promise((resolve, reject) => {
    cancelSignal.throwIfAborted()
    cancelSignal.addEventListener('abort', () => reject(cancelSignal.reason))
    work().then(resolve, () => reject(new Error(failure)))
  })
}

/**
 * Signs the user in through the system browser (RFC 7636). The portal's page never gets the proof key or the cookie.
 */
export function createBrowserAuth({ serverUrl, fetchRemote, openBrowser, onSuccess }: Options) {
  const redirect_uri = `${serverUrl}/auth/callback`
  let currentFlow: AbortController | undefined
  let openingFlow: AbortSignal | undefined

  /** Resolves to undefined if the request times out, and rejects on any other failure. */
  async function fetchJson(cancelSignal: AbortSignal, path: string, request?: RemoteRequest) {
    cancelSignal.throwIfAborted()
    const limit = new AbortController()
    const timer = setTimeout(() => limit.abort(), REQUEST_LIMIT_MS)
    try {
      const response = await fetchRemote(serverUrl + path, {
        ...request,
        signal: AbortSignal.any([cancelSignal, limit.signal]),
      })
      const body = asRecord(await response.json())
      if (!response.ok) throw new Error(`HTTP ${response.status}`)
      return { status: response.status, body }
    } catch (error) {
      if (limit.signal.aborted) return undefined
      throw error
    } finally {
      clearTimeout(timer)
    }
  }

  async function fetchUntilConfirmed(cancelSignal: AbortSignal, path: string, request?: RemoteRequest) {
    for (;;) {
      const response = await fetchJson(cancelSignal, path, request)
      if (response && response.status !== NOT_CONFIRMED_YET) return response.body
      await pause(POLL_PAUSE_MS)
    }
  }

  async function assertBrowserSignInAvailable(cancelSignal: AbortSignal) {
    const offer = (await fetchJson(cancelSignal, '/api/auth/desktop/status', { credentials: 'omit' }))?.body ?? {}
    if (![offer.available, offer.poll, offer.public_callback].every((flag) => flag === true))
      throw new Error(NOT_OFFERED)
  }

  async function openLoginPage(cancelSignal: AbortSignal, verifier: string, showCode: (code: string) => void) {
    await runSignInStep(cancelSignal, NOT_OFFERED, () => assertBrowserSignInAvailable(cancelSignal))
    const code_challenge = createHash('sha256').update(verifier).digest('base64url')
    const query = new URLSearchParams({ redirect_uri, state: randomSecret(), code_challenge, return_mode: 'poll' })
    showCode(await computeSignInCode(code_challenge))
    await runSignInStep(cancelSignal, NO_BROWSER, () => openBrowser(`${serverUrl}/desktop-login?${query}`))
  }

  /**
   * Waits until the user has signed in. After the server has confirmed the sign-in, it accepts the verifier for only
   * one more minute. So only the check of the session is repeated after that.
   */
  async function waitForSession(cancelSignal: AbortSignal, code_verifier: string) {
    await pause(FIRST_POLL_MS)
    const poll = jsonPostOptions(serverUrl, { code_verifier, redirect_uri })
    if ((await fetchUntilConfirmed(cancelSignal, '/api/auth/desktop/poll', poll)).ok !== true)
      throw new Error(NOT_COMPLETED)
    if (!(await fetchUntilConfirmed(cancelSignal, '/api/auth/status')).user) throw new Error(NOT_COMPLETED)
  }

  const cancel = () => currentFlow?.abort(new Error(CANCELLED))

  /** Signs the user in. Cancels an earlier sign-in that still waits for the user in the browser. */
  async function begin(showCode: (code: string) => void): Promise<void> {
    if (openingFlow && !openingFlow.aborted) throw new Error(ALREADY_OPENING)
    cancel()
    const flow = new AbortController()
    const { signal } = flow
    currentFlow = flow
    openingFlow = signal
    const expiry = setTimeout(() => flow.abort(new Error(EXPIRED)), MAX_SIGN_IN_MS).unref()
    try {
      const verifier = randomSecret()
      await openLoginPage(signal, verifier, showCode)
      if (openingFlow === signal) openingFlow = undefined
      await runSignInStep(signal, NOT_COMPLETED, () => waitForSession(signal, verifier))
      await runSignInStep(signal, NOT_COMPLETED, onSuccess)
    } finally {
      clearTimeout(expiry)
      flow.abort()
    }
  }

  return { begin, cancel }
}
