import { errorMessage } from '#core/api/errors.ts'
import { type Attachment, attachmentLimit, toAttachment } from '#core/chat/attachments.ts'
import { convertXlsxInWorker } from '#kit/workbook/convertXlsxInWorker.ts'
import { getLanguage } from '#locale/language.ts'
import { decodeTextFile } from '#locale/parseCsv.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { textsIn } from '#locale/translate.ts'

async function convertToTextAttachments(file: File): Promise<Attachment[]> {
  if (/\.xlsx$/i.test(file.name)) return convertXlsxInWorker(file)
  const text = await decodeTextFile(file)
  return text.trim() ? [{ name: file.name, type: file.type, size: file.size, text }] : []
}

/**
 * Prepares a file for the assistant. A PDF is sent as it is, anything else as text. Rejects with the message to show if
 * there is nothing to send.
 */
export async function convertToAttachments(file: File): Promise<Attachment[]> {
  const t = textsIn(getLanguage(), boardTexts)
  const { name } = file
  if (/\.xls$/i.test(name)) throw new Error(t('board.import_xls'))
  if (/\.pdf$/i.test(name)) {
    if (file.size > attachmentLimit(name)) throw new Error(t('board.import_too_big', { name }))
    return [toAttachment(file)]
  }
  const files = await convertToTextAttachments(file).catch((cause) => {
    // A very large file exceeds the browser's limits for the call stack, strings or memory.
    if (cause instanceof RangeError) throw new Error(t('board.import_too_big', { name }), { cause })
    throw new Error(t('board.import_unreadable', { name, reason: errorMessage(cause) }), { cause })
  })
  if (!files.length) throw new Error(t('board.import_empty', { name }))
  return files
}
