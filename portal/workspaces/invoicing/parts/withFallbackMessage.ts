import { ApiError } from '#core/api/errors.ts'

/** For a call's `catch`: where the server gave no reason, this sentence stands in place of the general one. */
export const withFallbackMessage = (sentence: string) => (error: unknown) => {
  if (error instanceof ApiError && error.genericMessage) error.message = sentence
  throw error
}
