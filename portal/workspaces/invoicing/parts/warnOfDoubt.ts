import { errorMessage, isOutage, NetworkError } from '#core/api/errors.ts'

/** Without a refusal a write may have been done, and doing it again would double it. */
export const warnOfDoubt = (advice: string, fallback?: string) => (error: unknown) => {
  if (!isOutage(error)) throw error
  const reason = error instanceof NetworkError ? 'El servidor no respondió.' : errorMessage(error, fallback)
  throw new Error(`${reason} ${advice}`, { cause: error })
}
