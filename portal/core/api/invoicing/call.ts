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
 * Use in `wasApplied` if the server may still be working on the write. Rejects if the expected record is missing,
 * because it may appear later.
 */
export async function rejectIfMissing<Found>(found: Promise<Found>): Promise<Found> {
  return (await found) || Promise.reject(new Error('Not there yet'))
}
