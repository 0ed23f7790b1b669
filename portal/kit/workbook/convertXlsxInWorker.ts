import type { Attachment } from '#core/chat/attachments.ts'
import type { XlsxWorkerMessage } from './excelWorker.ts'
import { xlsxSheetsToCsv } from './xlsxSheetsToCsv.ts'

function startConversionWorker(): Worker | undefined {
  try {
    return new Worker(new URL('./excelWorker.ts', import.meta.url), { type: 'module' })
  } catch {
    return undefined
  }
}

/** Converts an Excel workbook to CSV files. Uses a worker if the browser can start one. */
export async function convertXlsxInWorker(file: File): Promise<Attachment[]> {
  const worker = startConversionWorker()
  if (!worker) {
    const { parseWorkbook } = await import('./parseWorkbook.ts')
    return xlsxSheetsToCsv(file.name, await parseWorkbook(file))
  }
  return new Promise<Attachment[]>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<XlsxWorkerMessage>) =>
      data.ok ? resolve(data.files) : reject(data.error)
    worker.onerror = ({ message }) => reject(new Error(message))
    worker.postMessage({ file })
  }).finally(() => worker.terminate())
}
