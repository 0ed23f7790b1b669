import { type Query, type RequestPath, withQuery } from '../path.ts'
import { createRequestMethods } from '../requestMethods.ts'
import type { ResponseCheck } from '../responseChecks.ts'
import { invoicingRequest } from './invoicingRequest.ts'

export { path, withQuery } from '../path.ts'
export { appliedIfRemoved, appliedIfSaved } from '../write.ts'

export const { get, post, put, patch, del, postReadOnly } = createRequestMethods(invoicingRequest)

/** The filters of a list travel also when they are empty. */
export const createListCall =
  <Reply>(below: RequestPath, response: ResponseCheck<Reply>) =>
  (query: Query, signal?: AbortSignal) =>
    get(withQuery(below, query, 'defined'), response, signal)

/** For a call's `wasApplied` where "not there" might mean "not yet". */
export async function rejectIfMissing<Found>(found: Promise<Found>): Promise<Found> {
  return (await found) || Promise.reject(new Error('Not there yet'))
}
