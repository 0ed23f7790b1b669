import type { ImportTable, ObjectValue } from '#core/api/objectRecords.ts'
import { retryableImport } from '#core/retryableImport.ts'
import { getLanguage } from '#locale/language.ts'
import { readCsvLines } from '#locale/readCsv.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { textsIn } from '#locale/translate.ts'

/** For the file chooser. */
export const IMPORT_FILES = '.xlsx,.csv,text/csv'
const loadReader = retryableImport(() => import('#kit/workbook/readWorkbook.ts'))
const LARGEST_FILE = 15 * 1024 * 1024

/** `lines` are the numbers that the rows have in the file, whose empty ones are left out. */
export type ImportFile = ImportTable & { lines: number[] }

type Cell = ObjectValue | Date | undefined
type Line = { line: number; cells: readonly Cell[] }

const texts = () => textsIn(getLanguage(), objectTexts)
const textOf = (cell: unknown) => String(cell ?? '').trim()

function plainCell(cell: Cell): ObjectValue {
  if (cell instanceof Date) return Number.isNaN(cell.getTime()) ? null : cell.toISOString().slice(0, 10)
  return cell ?? null
}

/** Without the empty rows; the first one left is the header. */
export function normalizeImportRows(given: readonly Line[]): ImportFile {
  const t = texts()
  const [header, ...rows] = given
    .map(({ line, cells }) => ({ line, cells: cells.map(plainCell) }))
    .filter(({ cells }) => cells.some(textOf))
  if (!header) throw new Error(t('object.file_empty'))
  return {
    encabezados: header.cells.map((cell, place) => textOf(cell) || t('object.column', { n: place + 1 })),
    filas: rows.map(({ cells }) => cells),
    lines: rows.map(({ line }) => line),
  }
}

async function csvLines(file: File): Promise<Line[]> {
  const lines = readCsvLines(new Uint8Array(await file.arrayBuffer()))
  // The rows after it would go to the server as one long cell, and nobody would miss them.
  const broken = lines.find(({ badQuotes }) => badQuotes)
  if (broken) throw new Error(texts()('object.file_quotes', { n: broken.line }))
  return lines
}

async function firstSheetWithData(file: File): Promise<Line[]> {
  const { readWorkbook } = await loadReader()
  const sheets = await readWorkbook(file).catch((cause) => {
    throw new Error(texts()('object.file_unreadable'), { cause })
  })
  const data = sheets.find(({ data }) => data.some((row) => row.some(textOf)))?.data ?? []
  return data.map((cells, place) => ({ line: place + 1, cells }))
}

/** Rejects with a sentence for the user. */
export async function readImportFile(file: File): Promise<ImportFile> {
  if (file.size > LARGEST_FILE) throw new Error(texts()('object.file_too_large'))
  if (/\.csv$/i.test(file.name) || file.type === 'text/csv') return normalizeImportRows(await csvLines(file))
  if (!/\.xlsx$/i.test(file.name)) throw new Error(texts()('object.file_kind'))
  return normalizeImportRows(await firstSheetWithData(file))
}
