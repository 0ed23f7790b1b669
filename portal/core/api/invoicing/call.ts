import { type Query, type RequestPath, withQuery } from '../path.ts'
import { createRequestMethods } from '../requestMethods.ts'
import type { ResponseCheck } from '../responseChecks.ts'
import { invoicingRequest } from './invoicingRequest.ts'

export { path, withQuery } from '../path.ts'
export { appliedIfRemoved, appliedIfSaved } from '../write.ts'

export const { get, post, put, patch, del, postReadOnly } = createRequestMethods(invoicingRequest)

/** Creates a call that fetches a list. Empty filters are sent too. */
export const createListCall =
  <Reply>(endpoint: RequestPath, response: ResponseCheck<Reply>) =>
  (query: Query, signal?: AbortSignal) =>
    get(withQuery(endpoint, query, 'defined'), response, signal)

/**
 * For the `wasApplied` of a call whose record may appear late: rejects if there is no result yet, because that does not
 * prove that the server did nothing.
 */
export async function rejectIfMissing<Found>(found: Promise<Found>): Promise<Found> {
  return (await found) || Promise.reject(new Error('Not there yet'))
}
