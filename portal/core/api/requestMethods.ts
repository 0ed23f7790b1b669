import type { RequestPath } from './path.ts'
import { anyResponse, type ResponseCheck } from './responseChecks.ts'
import type { WriteOptions } from './write.ts'

/** What a request function is given. The type of its answer comes from `response`, so that nobody reads what was not checked. */
export type RequestOptions<Reply> = WriteOptions<Reply> & {
  response: ResponseCheck<Reply>
  method?: string
  body?: unknown
  signal?: AbortSignal
}

type Write = {
  /** `response` says what somebody reads of the reply. */
  <Reply>(
    path: RequestPath,
    body: unknown,
    options: WriteOptions<Reply> & { response: ResponseCheck<Reply> },
  ): Promise<Reply>
  (path: RequestPath, body?: unknown, options?: WriteOptions): Promise<unknown>
}

/** The verbs of a request function. */
export function createRequestMethods(
  request: <Reply>(path: RequestPath, call: RequestOptions<Reply>) => Promise<Reply>,
) {
  const write =
    (method: string): Write =>
    (path: RequestPath, body?: unknown, options?: WriteOptions) =>
      request(path, { response: anyResponse, ...options, method, body })
  const post = write('POST')
  return {
    get: <Reply>(path: RequestPath, response: ResponseCheck<Reply>, signal?: AbortSignal) =>
      request(path, { response, signal }),
    post,
    put: write('PUT'),
    patch: write('PATCH'),
    del: write('DELETE'),
    /** A POST that changes nothing: it only reads, or opens another service's page. */
    postReadOnly: <Reply>(path: RequestPath, body: unknown, response: ResponseCheck<Reply>) =>
      post(path, body, { readOnly: true, response }),
  }
}
