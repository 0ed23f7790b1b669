import type { AnswerCheck } from '../answers.ts'
import { type Query, type RequestPath, withQuery } from '../path.ts'
import { verbsOf } from '../verbs.ts'
import { invoicingRequest } from './invoicingRequest.ts'

export { path, withQuery } from '../path.ts'
export { removes, sets } from '../write.ts'

export const { get, post, put, patch, del, ask } = verbsOf(invoicingRequest)

/** The filters of a list travel also when they are empty. */
export const listAt =
  <Reply>(below: RequestPath, answer: AnswerCheck<Reply>) =>
  (query: Query, signal?: AbortSignal) =>
    get(withQuery(below, query, 'defined'), answer, signal)

/** For a call's `seen` where "not there" might mean "not yet". */
export async function surely<Found>(found: Promise<Found>): Promise<Found> {
  return (await found) || Promise.reject(new Error('Not there yet'))
}
