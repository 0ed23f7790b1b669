import { unzipSync, zipSync } from 'fflate'
import readXlsxFile from 'read-excel-file/universal'

/** A date is an instant in UTC. */
export type WorkbookCell = string | number | boolean | Date | null
export type WorkbookSheet = { sheet: string; data: WorkbookCell[][] }

/** The reader would inflate large parts in workers made from a `blob:`, which the content policy forbids. */
function inflated(bytes: Uint8Array) {
  const parts = unzipSync(bytes, { filter: ({ name }) => /\.(xml|rels)$/i.test(name) })
  return new Blob([zipSync(parts, { level: 0 })])
}

/** Every sheet in the workbook's order, with its texts as they were typed. Rejects with the libraries' English words. */
export async function readWorkbook(file: Blob): Promise<WorkbookSheet[]> {
  return readXlsxFile(inflated(new Uint8Array(await file.arrayBuffer())), { trim: false })
}
