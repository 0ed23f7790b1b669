import type { Figure } from '#core/api/analyticRecords.ts'
import { type CsvCell, type CsvDialect, escapeFormula } from '#locale/csv.ts'

type Lines = ReadonlyArray<readonly CsvCell[]>

/** One record goes out with semicolons, which is the default; a whole list with commas. */
export type CsvFile = { name: string; lines: Lines; dialect?: CsvDialect }

/** "-1234.50", whatever the region; empty for a missing figure. */
export const fixedCell = (figure: Figure | undefined, digits = 2) => figure?.toFixed(digits) ?? ''

/** Nothing is quoted here, so a tab or a line end in a text would push the next cells out of their columns. */
const pastedCell = (cell: CsvCell) => (typeof cell === 'string' ? escapeFormula(cell.replace(/[\t\r\n]+/g, ' ')) : cell)

/** What a spreadsheet takes from the clipboard. */
export const tabSeparated = (lines: Lines) => lines.map((cells) => cells.map(pastedCell).join('\t')).join('\n')

export type CopiedField = [title: string, value: CsvCell]

/** One record for the clipboard: a line of titles over a line of values. */
export const fieldsAsText = (fields: ReadonlyArray<Readonly<CopiedField>>) =>
  tabSeparated([fields.map(([title]) => title), fields.map(([, value]) => value)])

/** "venta_Payway_12_34.csv" of "venta", "Payway" and "12/34". Missing parts are left out. */
export function recordFileName(...parts: Array<string | null | undefined>) {
  const name = parts.filter(Boolean).join('_')
  return `${name.replace(/[^\w-]+/g, '_')}.csv`
}
