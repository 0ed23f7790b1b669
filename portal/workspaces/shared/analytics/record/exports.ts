import type { Figure } from '#core/api/analyticRecords.ts'
import { type CsvCell, type CsvDialect, escapeFormula } from '#locale/csv.ts'

type Lines = ReadonlyArray<readonly CsvCell[]>

/**
 * A file to save. The default dialect, for a single record, separates cells with semicolons; whole lists use commas.
 */
export type CsvFile = { name: string; lines: Lines; dialect?: CsvDialect }

/** Formats "-1234.50" in every region. Returns an empty text for a missing figure. */
export const formatDecimalCell = (figure: Figure | undefined, digits = 2) => figure?.toFixed(digits) ?? ''

/** Clipboard cells are not quoted, so a tab or line break inside a text would move the next cells to wrong columns. */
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
export function recordFileName(...parts: Array<string | null | undefined>) {
  const name = parts.filter(Boolean).join('_')
  return `${name.replace(/[^\w-]+/g, '_')}.csv`
}
