import { asRecord } from '#base/values.ts'
import type { AnswerCheck } from '../answers.ts'
import { type Query, type RequestPath, withQuery } from '../path.ts'
import type { Kind } from '../write.ts'
import { invoicingRequest } from './invoicingRequest.ts'

export { path, withQuery } from '../path.ts'
export { sets } from '../write.ts'

export const get = <Reply>(below: RequestPath, answer: AnswerCheck<Reply>, signal?: AbortSignal) =>
  invoicingRequest<Reply>(below, { answer, signal })

/** The filters of a list travel also when they are empty. */
export const listAt =
  <Reply>(below: RequestPath, answer: AnswerCheck<Reply>) =>
  (query: Query, signal?: AbortSignal) =>
    get(withQuery(below, query, 'defined'), answer, signal)

const write =
  (method: string) =>
  <Reply = unknown>(below: RequestPath, body?: unknown, kind?: Kind) =>
    invoicingRequest<Reply>(below, { method, body, ...kind })

export const post = write('POST')
export const put = write('PUT')
export const patch = write('PATCH')
export const del = write('DELETE')

/** For a call's `answer`: it made a record, whose id somebody reads. */
export const madeRecord = (reply: unknown) => (asRecord(reply).id ? reply : undefined)

/** For a call's `seen` where "not there" might mean "not yet". */
export async function surely<Found>(found: Promise<Found>): Promise<Found> {
  return (await found) || Promise.reject(new Error('Not there yet'))
}

/** A POST that changes nothing: it only reads, or opens another service's page. */
export const ask = <Reply = unknown>(below: RequestPath, body: unknown) => post<Reply>(below, body, { reads: true })
