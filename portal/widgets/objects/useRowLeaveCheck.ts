import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'

/** Asks before a half-filled row is dropped. While `busy`, it is not dropped at all. */
export function useRowLeaveCheck(changed: boolean, busy: boolean) {
  const t = useTexts(objectTexts)
  return useLeaveCheck({ changed, busy, message: t('object.leave') })
}
