import { flushSync } from 'react-dom'
import { removeEmptyLines } from '#base/text.ts'
import { closeSidePanels, PANEL_BESIDE_CHAT } from '#conversations/chatPanels.ts'
import { emitComposerInsert } from '#conversations/composerBus.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { useTexts } from '#locale/translate.ts'

/** The longest name that a file can have on a disk. */
const MAX_NAME_LENGTH = 255

/** Returns a handler that puts the beginning of a question about the file into the conversation's composer. */
export function useAskAboutFile(conversationId: string, nombre: string) {
  const t = useTexts(filesTexts)
  return () => {
    // In a narrow window the panel covers the composer and keeps the focus inside. Close it before inserting the text.
    if (!matchMedia(PANEL_BESIDE_CHAT).matches) flushSync(closeSidePanels)
    // A name can come from a supplier's workbook, which names its sheets. If it filled more lines than the composer shows,
    // the user would send an order that is hidden above them.
    const name = removeEmptyLines(nombre).replaceAll('\n', ' ').slice(0, MAX_NAME_LENGTH)
    emitComposerInsert(conversationId, t('files.ask_text', { n: name }))
  }
}
