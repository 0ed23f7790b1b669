import type { Figure } from '#core/api/analyticRecords.ts'
import { type CsvCell, type CsvDialect, escapeFormula } from '#locale/csv.ts'

type Lines = ReadonlyArray<readonly CsvCell[]>

/** A file to save. By default, cells are separated by semicolons, and numbers have a decimal point. */
export type CsvFile = { name: string; lines: Lines; dialect?: CsvDialect }

/** Returns a text like "-1234.50", with a point in every region, or an empty text for a missing figure. */
export const formatDecimalCell = (figure: Figure | undefined, digits = 2) => figure?.toFixed(digits) ?? ''

/** Replaces tabs and line breaks in a text by spaces. On the clipboard, they would start a new cell or row. */
const toClipboardCell = (cell: CsvCell) =>
  typeof cell === 'string' ? escapeFormula(cell.replace(/[\t\r\n]+/g, ' ')) : cell

/** Formats lines so that a spreadsheet can paste them from the clipboard. */
export const formatRowsForClipboard = (lines: Lines) =>
  lines.map((cells) => cells.map(toClipboardCell).join('\t')).join('\n')

export type CopiedField = [title: string, value: CsvCell]

/** Formats one record for the clipboard: a line of titles above a line of values. */
export const formatRecordForClipboard = (fields: ReadonlyArray<Readonly<CopiedField>>) =>
  formatRowsForClipboard([fields.map(([title]) => title), fields.map(([, value]) => value)])

/** Returns "venta_Payway_12_34.csv" for "venta", "Payway" and "12/34". Missing parts are left out. */
export function createCsvFileName(...parts: Array<string | null | undefined>) {
  const name = parts.filter(Boolean).join('_')
  return `${name.replace(/[^\w-]+/g, '_')}.csv`
}
