import { errorMessage, isOutage, NetworkError } from '#core/api/errors.ts'
import { getLanguage } from '#locale/language.ts'
import { operationalTexts } from '#locale/texts/operational.ts'
import { textsIn } from '#locale/translate.ts'

/** For a write's `catch`: without a refusal it may have been done, so the failure also says what to look at first. */
export const warnOfDoubt = (advice: string, fallback?: string) => (error: unknown) => {
  if (!isOutage(error)) throw error
  // The usual text for a lost connection asks for another try, which might do it twice.
  const reason =
    error instanceof NetworkError
      ? textsIn(getLanguage(), operationalTexts)('op.no_answer')
      : errorMessage(error, fallback)
  throw new Error(`${reason} ${advice}`, { cause: error })
}
