import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { operationalTexts } from '#locale/texts/operational.ts'
import { useTexts } from '#locale/translate.ts'

/** For a form that is part of its page. `typed` is its draft's, while the form is open. */
export function useTypedCheck(typed: boolean, { lastsOnPage = false } = {}) {
  const t = useTexts(operationalTexts)
  return useLeaveCheck({ changed: typed, lastsOnPage, message: t('op.form_lost') })
}
