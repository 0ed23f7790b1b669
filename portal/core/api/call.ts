// The one way to declare a server call, a row each:
//   rename: (id: string, title: string) => patch<Conversation>(path`/conversations/${id}`, { title }),
import type { RequestPath } from './path.ts'
import { apiRequest, jsonBody } from './request.ts'

export { path, withQuery } from './path.ts'

export const get = <Reply = unknown>(path: RequestPath, signal?: AbortSignal) => apiRequest<Reply>(path, { signal })

const write =
  (method: string) =>
  <Reply = unknown>(path: RequestPath, body?: unknown, signal?: AbortSignal) =>
    apiRequest<Reply>(path, { method, signal, ...(body !== undefined && jsonBody(body)) })

export const post = write('POST')
export const put = write('PUT')
export const patch = write('PATCH')
export const del = write('DELETE')
