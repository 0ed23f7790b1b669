// The one way to declare a server call, a row each:
//   conversation: (id: string) => get(path`/conversations/${id}`, replyWith<Conversation>({ turns: 'rows' })),
//   rename: (id: string, title: string) => patch(path`/conversations/${id}`, { title }),
import type { AnswerCheck } from './answers.ts'
import type { RequestPath } from './path.ts'
import { apiRequest, jsonBody } from './request.ts'
import type { Kind } from './write.ts'

export { path, withQuery } from './path.ts'
export { alters, sets } from './write.ts'

export const get = <Reply>(path: RequestPath, answer: AnswerCheck<Reply>, signal?: AbortSignal) =>
  apiRequest<Reply>(path, { answer, signal })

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
