import { type Query, type RequestPath, withQuery } from '../path.ts'
import { invoicingRequest } from './invoicingRequest.ts'

export { path, withQuery } from '../path.ts'

export const get = <Reply = unknown>(below: RequestPath, signal?: AbortSignal) =>
  invoicingRequest<Reply>(below, { signal })

/** The filters of a list travel also when they are empty. */
export const listAt =
  <Reply = unknown>(below: RequestPath) =>
  (query: Query, signal?: AbortSignal) =>
    get<Reply>(withQuery(below, query, 'defined'), signal)

const write =
  (method: string) =>
  <Reply = unknown>(below: RequestPath, body?: unknown) =>
    invoicingRequest<Reply>(below, { method, body })

export const post = write('POST')
export const put = write('PUT')
export const patch = write('PATCH')
export const del = write('DELETE')
