import type { RequestPath } from './path.ts'
import { anyResponse, type ResponseCheck } from './responseChecks.ts'
import type { WriteOptions } from './write.ts'

/**
 * The options of a request. `response` checks the data and defines its type. Often it checks only the lists, so an
 * amount or a text may be missing although the type has the field.
 */
export type RequestOptions<Reply> = WriteOptions<Reply> & {
  response: ResponseCheck<Reply>
  method?: string
  body?: unknown
  signal?: AbortSignal
}

type WriteMethod = {
  /** `response` checks the fields that the caller uses, and gives the result its type. */
  <Reply>(
    path: RequestPath,
    body: unknown,
    options: WriteOptions<Reply> & { response: ResponseCheck<Reply> },
  ): Promise<Reply>
  (path: RequestPath, body?: unknown, options?: WriteOptions): Promise<unknown>
}

/** Creates a function for each HTTP method from a request function. */
export function createRequestMethods(
  request: <Reply>(path: RequestPath, options: RequestOptions<Reply>) => Promise<Reply>,
) {
  const createWriteMethod =
    (method: string): WriteMethod =>
    (path: RequestPath, body?: unknown, options?: WriteOptions) =>
      request(path, { response: anyResponse, ...options, method, body })
  const post = createWriteMethod('POST')
  return {
    get: <Reply>(path: RequestPath, response: ResponseCheck<Reply>, signal?: AbortSignal) =>
      request(path, { response, signal }),
    post,
    put: createWriteMethod('PUT'),
    patch: createWriteMethod('PATCH'),
    del: createWriteMethod('DELETE'),
    /** Sends a POST that changes nothing: it only returns data, or the URL of another service's page. */
    postReadOnly: <Reply>(path: RequestPath, body: unknown, response: ResponseCheck<Reply>) =>
      post(path, body, { readOnly: true, response }),
  }
}
