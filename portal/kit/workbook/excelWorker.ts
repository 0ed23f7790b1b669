import type { Attachment } from '#core/chat/attachments.ts'
import { readWorkbook } from './readWorkbook.ts'
import { xlsxSheetsToCsv } from './xlsxSheetsToCsv.ts'

export type XlsxWorkerMessage = { ok: true; files: Attachment[] } | { ok: false; error: unknown }

const reply = (message: XlsxWorkerMessage) => postMessage(message)

addEventListener('message', async ({ data: { file } }: MessageEvent<{ file: File }>) => {
  try {
    reply({ ok: true, files: xlsxSheetsToCsv(file.name, await readWorkbook(file)) })
  } catch (error) {
    reply({ ok: false, error })
  }
})
