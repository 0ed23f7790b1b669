import { asRecord, asText } from '#base/values.ts'
import { ApiError, AuthRequired, NetworkError } from '../errors.ts'
import { apiUrl, path, type RequestPath } from '../path.ts'
import { fetchJson } from '../request.ts'
import type { RequestOptions } from '../requestMethods.ts'
import { parseResponse } from '../responseChecks.ts'
import { sendGet, sendWrite } from '../write.ts'

export const INVOICING_FAILURE = 'No pudimos completar la operación.'
const READ_LIMIT_MS = 60_000

type Attempt = Pick<RequestOptions<unknown>, 'method' | 'body' | 'signal'> & {
  /** The message for an error response without a text. */
  fallback?: string
}

/** Sends a request once, without a time limit. */
export async function sendRequestOnce(url: string, attempt: Attempt): Promise<unknown> {
  const { method = 'GET', signal, fallback } = attempt
  const content = attempt.body !== undefined && {
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(attempt.body),
  }
  const response = await fetchJson(url, { method, signal, credentials: 'include', ...content })
  if (response instanceof NetworkError) throw response
  const { ok, status, body } = response
  if (status === 401) throw new AuthRequired()
  if (!ok) {
    const fields = asRecord(body)
    const text = asText(fields.error) || fallback
    throw new ApiError(status, text || INVOICING_FAILURE, fields, text ? undefined : 'general')
  }
  return body
}

/**
 * Creates the request function for the endpoints below `base`. Only a GET has a time limit, because a slow write may
 * still succeed.
 */
export const createInvoicingRequest =
  (base: RequestPath, readLimitMs: number) =>
  <Reply>(endpoint: RequestPath, call: RequestOptions<Reply> & Attempt): Promise<Reply> => {
    const { method = 'GET', readOnly } = call
    const send = async (signal = call.signal) =>
      parseResponse(
        await sendRequestOnce(apiUrl(base) + endpoint, { ...call, signal }),
        call.response,
        method !== 'GET' && !readOnly,
      )
    return method === 'GET' ? sendGet(send, call.signal, readLimitMs) : sendWrite(send, method, call)
  }

const BASE = path`/invoicing`

export const invoicingRequest = createInvoicingRequest(BASE, READ_LIMIT_MS)

/** Returns the URL of an endpoint, for links, downloads and previews. */
export const invoicingUrl = (endpoint: RequestPath) => apiUrl(BASE) + endpoint
