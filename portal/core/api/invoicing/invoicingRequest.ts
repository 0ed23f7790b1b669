import { asRecord, asText } from '#base/values.ts'
import { dataIn } from '../answers.ts'
import { ApiError, AuthRequired, NetworkError, UnexpectedAnswer } from '../errors.ts'
import { apiUrl, path, type RequestPath } from '../path.ts'
import { fetchJson } from '../request.ts'
import { withTimeout } from '../timing.ts'
import { asWrite, type Kind } from '../write.ts'

export const INVOICING_FAILURE = 'No pudimos completar la operación.'
const READ_LIMIT_MS = 60_000

type Call = Kind & {
  method?: string
  body?: unknown
  signal?: AbortSignal
  /** What a failure without a text of its own says. */
  fallback?: string
  /** The record has a field `error` and no `id`, and is data all the same. */
  ownsError?: boolean
}

/** One attempt, without a time limit. */
export async function sendOnce<Reply>(address: string, call: Call = {}): Promise<Reply> {
  const { method = 'GET', signal, fallback = INVOICING_FAILURE, ownsError } = call
  const content = call.body !== undefined && {
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(call.body),
  }
  const answer = await fetchJson(address, { method, signal, credentials: 'include', ...content })
  if (answer instanceof NetworkError) throw answer
  const { ok, status, body } = answer
  if (status === 401) throw new AuthRequired()
  const fields = asRecord(body)
  const refuses = fields.error && !('id' in fields) && !ownsError
  if (!ok || refuses) throw new ApiError(status, asText(fields.error) || fallback, fields)
  if (body === undefined) throw new UnexpectedAnswer()
  return body as Reply
}

/** The request function of the endpoints below `base`. Only reads are given up: a write may still be at work. */
export const requestsBelow =
  (base: RequestPath, readLimitMs: number) =>
  <Reply = unknown>(below: RequestPath, call: Call = {}): Promise<Reply> => {
    const send = (signal?: AbortSignal) => sendOnce<Reply>(apiUrl(base) + below, { ...call, signal })
    const { method = 'GET' } = call
    if (method === 'GET')
      return withTimeout(async (signal) => dataIn(await send(signal), call.answer) as Reply, call.signal, readLimitMs)
    return asWrite(() => send(call.signal), method, call)
  }

const BASE = path`/invoicing`

export const invoicingRequest = requestsBelow(BASE, READ_LIMIT_MS)

/** For links, downloads and previews. */
export const invoicingUrl = (below: RequestPath) => apiUrl(BASE) + below
