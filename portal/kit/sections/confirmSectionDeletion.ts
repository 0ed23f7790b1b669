import { getLanguage } from '#locale/language.ts'
import { navTexts } from '#locale/texts/nav.ts'
import { textsIn } from '#locale/translate.ts'
import { confirmDialog } from '../dialogs/confirmDialog.ts'

export function confirmSectionDeletion(title: string) {
  const t = textsIn(getLanguage(), navTexts)
  const message = `${t('board.delete_q')} “${title}” ${t('board.delete_end')}`
  return confirmDialog({ message, danger: true, language: t.language })
}
