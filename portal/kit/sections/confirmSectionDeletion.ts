import { getLanguage } from '#locale/language.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { textsIn } from '#locale/translate.ts'
import { confirmDialog } from '../dialogs/confirmDialog.ts'

export function confirmSectionDeletion(title: string) {
  const t = textsIn(getLanguage(), boardTexts)
  const message = `${t('board.delete_q')} “${title}” ${t('board.delete_end')}`
  return confirmDialog({ message, confirm: t('board.delete_sec'), danger: true, language: t.language })
}
