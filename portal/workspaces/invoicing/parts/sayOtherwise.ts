import { ApiError } from '#core/api/errors.ts'
import { INVOICING_FAILURE } from '#core/api/invoicing/invoicingRequest.ts'

/** For a call's `catch`: where the server gave no reason, this sentence stands in place of the general one. */
export const sayOtherwise = (sentence: string) => (error: unknown) => {
  throw error instanceof ApiError && error.message === INVOICING_FAILURE ? new ApiError(error.status, sentence) : error
}
