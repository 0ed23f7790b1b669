import { ApiError } from '#core/api/errors.ts'

/**
 * For the `catch` of a request: replaces the generic error message with this sentence if the server has given no
 * reason.
 */
export const rethrowWithFallbackMessage = (sentence: string) => (error: unknown) => {
  if (error instanceof ApiError && error.genericMessage) error.message = sentence
  throw error
}
