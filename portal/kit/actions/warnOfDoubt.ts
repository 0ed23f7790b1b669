import { errorMessage, mayBeDone } from '#core/api/errors.ts'

/** For a write's `catch`: without a refusal it may have been done, so the failure also says what to look at first. */
export const warnOfDoubt = (advice: string, fallback?: string) => (error: unknown) => {
  if (!mayBeDone(error)) throw error
  throw new Error(errorMessage(error, fallback, advice), { cause: error })
}
