import { asRecord, asText, isRecord, parseJson } from '#base/values.ts'
import { getLanguage } from '#locale/language.ts'
import { ApiError, AuthRequired, failureText, NetworkError } from './errors.ts'
import { apiUrl, type RequestPath } from './path.ts'
import { abortableDelay, withTimeout } from './timing.ts'

export const GATEWAY_STATUSES = [502, 503, 504]
const MAX_RETRIES = 12
const IDEMPOTENT_METHODS = ['GET', 'PUT', 'DELETE']

/** Here a 401 is a wrong password or code, not a lost session. */
const AUTH_EXEMPT_PATHS = [
  '/auth/login',
  '/auth/setup',
  '/auth/signup',
  '/auth/2fa/challenge',
  '/auth/2fa/enroll/start',
  '/auth/2fa/enroll/confirm',
]

// Asking Intl loads its calendars, which holds the first picture back by 20 ms on a fast computer.
const TIME_ZONE = globalThis.Temporal?.Now.timeZoneId() ?? Intl.DateTimeFormat().resolvedOptions().timeZone

/** What every request tells the server about the screen. */
export function screenHeaders(): Record<string, string> {
  return { ...(TIME_ZONE && { 'x-zona-horaria': TIME_ZONE }), 'x-idioma-pantalla': getLanguage() }
}

export const jsonBody = (value: unknown) => ({ body: JSON.stringify(value) })
export const postJson = (value: unknown) => ({ method: 'POST', ...jsonBody(value) })

/** `body` is undefined when it is no JSON. */
export type Answer = { status: number; ok: boolean; body: unknown }

const writes = new Set<Promise<unknown>>()

/** By then the server has had any request, and only the answer is missing. */
const LONGEST_ATTEMPT_MS = 10_000
/** A task's next request begins within this time after an answer. */
const STEP_MS = 50

/** Counts a step of what may change something: an attempt, or the pause before the next one. */
function counted<Step>({ method = 'GET' }: RequestInit, step: Promise<Step>): Promise<Step> {
  if (method === 'GET') return step
  const forgetIn = (ms: number) => setTimeout(() => writes.delete(step), ms)
  writes.add(step)
  const overdue = forgetIn(LONGEST_ATTEMPT_MS)
  const settle = () => {
    clearTimeout(overdue)
    forgetIn(STEP_MS)
  }
  step.then(settle, settle)
  return step
}

/** `fetch`, in sight of `writesAnswered`. */
export const fetchCounted = (address: string, options: RequestInit) => counted(options, fetch(address, options))

/** Waits until no write is under way, with all its attempts and whatever its task sends next. */
export async function writesAnswered() {
  while (writes.size) await abortableDelay(STEP_MS)
}

/** One attempt, with no header but those given. */
export async function fetchJson(address: string, options: RequestInit): Promise<Answer | NetworkError> {
  try {
    const response = await fetchCounted(address, options)
    // Read here, so that an answer which breaks off counts as no answer and never as an empty one.
    return { status: response.status, ok: response.ok, body: parseJson(await response.text()) }
  } catch (error) {
    options.signal?.throwIfAborted()
    return new NetworkError(error)
  }
}

function fetchOnce(path: RequestPath, options: RequestInit) {
  const headers = new Headers(screenHeaders())
  if (options.body != null) headers.set('content-type', 'application/json')
  for (const [name, value] of new Headers(options.headers)) headers.set(name, value)
  return fetchJson(apiUrl(path), { ...options, headers })
}

async function fetchAnswer(path: RequestPath, options: RequestInit, retries: number): Promise<Answer> {
  for (let attempt = 0; ; attempt += 1) {
    const answer = await fetchOnce(path, options)
    if (answer instanceof NetworkError) {
      if (attempt === retries) throw answer
    } else if (attempt === retries || !GATEWAY_STATUSES.includes(answer.status)) return answer
    await counted(options, abortableDelay(Math.min(1000 * (attempt + 1), 4000), options.signal))
  }
}

function dataOf({ status, ok, body = {} }: Answer, path: RequestPath): unknown {
  if (status === 401 && !AUTH_EXEMPT_PATHS.includes(path)) throw new AuthRequired()
  if (ok && !(isRecord(body) && 'error' in body && !('id' in body))) return body
  const refusal = asRecord(body)
  const fallback = GATEWAY_STATUSES.includes(status) ? failureText('c.actualizando') : `HTTP ${status}`
  throw new ApiError(status, asText(refusal.error) || fallback, refusal)
}

/** `once` is for a PUT or DELETE that would create or remove one more with every attempt. */
type RequestOptions = RequestInit & { once?: boolean }

/** Repeats what is safe to repeat while the server restarts, and gives a read 30 seconds for all its attempts. */
export async function apiRequest<Reply = unknown>(
  path: RequestPath,
  { once, ...options }: RequestOptions = {},
): Promise<Reply> {
  const method = options.method?.toUpperCase() ?? 'GET'
  const retries = IDEMPOTENT_METHODS.includes(method) && !once ? MAX_RETRIES : 0
  const answer = await (method === 'GET'
    ? withTimeout((signal) => fetchAnswer(path, { ...options, signal }, retries), options.signal)
    : fetchAnswer(path, options, retries))
  return dataOf(answer, path) as Reply
}
