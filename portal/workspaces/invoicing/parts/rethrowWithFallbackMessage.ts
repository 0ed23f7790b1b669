import { ApiError } from '#core/api/errors.ts'

/**
 * Returns a function for the `catch` of a request. It rethrows the error, with this sentence as its message if the
 * server has given no reason.
 */
export const rethrowWithFallbackMessage = (sentence: string) => (error: unknown) => {
  if (error instanceof ApiError && error.genericMessage) error.message = sentence
  throw error
}
