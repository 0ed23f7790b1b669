import type { Attachment } from '#core/chat/attachments.ts'
import { parseWorkbook } from './parseWorkbook.ts'
import { xlsxSheetsToCsv } from './xlsxSheetsToCsv.ts'

export type XlsxWorkerMessage = { ok: true; files: Attachment[] } | { ok: false; error: unknown }

const postReply = (message: XlsxWorkerMessage) => postMessage(message)

addEventListener('message', async ({ data: { file } }: MessageEvent<{ file: File }>) => {
  try {
    postReply({ ok: true, files: xlsxSheetsToCsv(file.name, await parseWorkbook(file)) })
  } catch (error) {
    postReply({ ok: false, error })
  }
})
