// The one way to declare a server call, a row each:
//   rename: (id: string, title: string) => patch<Conversation>(path`/conversations/${id}`, { title }),
import type { RequestPath } from './path.ts'
import { apiRequest, jsonBody } from './request.ts'
import type { Kind } from './write.ts'

export { path, withQuery } from './path.ts'
export { alters, sets } from './write.ts'

export const get = <Reply = unknown>(path: RequestPath, signal?: AbortSignal) => apiRequest<Reply>(path, { signal })

const write =
  (method: string) =>
  <Reply = unknown>(path: RequestPath, body?: unknown, kind?: Kind) =>
    apiRequest<Reply>(path, { method, ...kind, ...(body !== undefined && jsonBody(body)) })

export const post = write('POST')
export const put = write('PUT')
export const patch = write('PATCH')
export const del = write('DELETE')

/** A POST that changes nothing: it only reads, or opens another service's page. */
export const ask = <Reply = unknown>(path: RequestPath, body?: unknown) => post<Reply>(path, body, { reads: true })
