import { asRecord, asText } from '#base/values.ts'
import { ApiError, NetworkError } from '#core/api/errors.ts'
import { apiUrl, type RequestPath } from '#core/api/path.ts'
import { fetchJson } from '#core/api/request.ts'
import { parseResponse, type ResponseCheck } from '#core/api/responseChecks.ts'
import { sendGet, sendWrite, type WriteOptions } from '#core/api/write.ts'

export { path, withQuery } from '#core/api/path.ts'

type CallOptions<Data = unknown> = WriteOptions<Data> & {
  signal?: AbortSignal
  /** The message for an error response without its own text. By default, "Error <status>". */
  fallback?: string
}
type Call = CallOptions & { method?: string; body?: unknown }

async function sendRequest(url: string, { method, body, signal }: Call) {
  const headers = { 'content-type': 'application/json' }
  const response = await fetchJson(url, { method, headers, signal, body: JSON.stringify(body) })
  if (response instanceof NetworkError) throw response
  return { ...response, record: asRecord(response.body) }
}

/** Sends one request. Unlike `apiRequest`, it never retries, and treats a 401 like any other error. */
async function operationalRequest<Data>(url: string, check: ResponseCheck<Data>, call: Call = {}): Promise<Data> {
  const { ok, status, body, record } = await sendRequest(url, call)
  if (!ok || (record.error && !('id' in record))) {
    const text = asText(record.error) || call.fallback
    throw new ApiError(status, text || `Error ${status}`, record, text ? undefined : 'status')
  }
  return parseResponse(body, check, Boolean(call.method))
}

/**
 * Returns the request functions of one business area. Their paths are relative to `base`, which is below `/api`:
 *
 *     const { get, post } = createOperationalApi(path`/purchases`)
 *     const suppliers = (signal) => get(path`/proveedores`, listIn<Supplier>('proveedores'), { signal })
 */
export function createOperationalApi(base: RequestPath) {
  const write =
    (method: string) =>
    <Data>(subpath: RequestPath, body: unknown, check: ResponseCheck<Data>, options: CallOptions<Data> = {}) =>
      sendWrite(() => operationalRequest(apiUrl(base) + subpath, check, { ...options, method, body }), method, options)
  return {
    get: <Data>(subpath: RequestPath, check: ResponseCheck<Data>, options?: CallOptions) =>
      sendGet((signal) => operationalRequest(apiUrl(base) + subpath, check, { ...options, signal }), options?.signal),
    post: write('POST'),
    put: write('PUT'),
    del: write('DELETE'),
  }
}

/**
 * Returns the option for a write that, after a lost response, searches the list for the written record. `isDone`
 * recognizes this record.
 */
export const appliedIfFound = <Row>(list: () => Promise<Row[]>, isDone: (row: Row) => boolean) => ({
  wasApplied: async () => (await list()).find(isDone),
})
