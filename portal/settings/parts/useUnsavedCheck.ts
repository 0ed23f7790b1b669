import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'

type Options = { busy?: boolean; message?: string }

/** For a pane's form: closing the settings, or turning to another pane, tab or record, asks before it drops the form. */
export function useUnsavedCheck(changed: boolean, { busy, message }: Options = {}) {
  const t = useTexts(settingsTexts)
  return useLeaveCheck({
    changed,
    busy,
    title: t('set.unsaved_title'),
    message: message ?? t('set.unsaved'),
  })
}
