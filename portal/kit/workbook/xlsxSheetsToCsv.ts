import type { Attachment } from '#core/chat/attachments.ts'
import { formatCsv } from '#locale/csv.ts'
import type { WorkbookCell, WorkbookSheet } from './parseWorkbook.ts'

/** Use this in place of `String`, which would format very large and very small numbers with an exponent. */
const NUMBER_FORMAT = new Intl.NumberFormat('en', {
  useGrouping: false,
  maximumFractionDigits: 10,
  signDisplay: 'negative',
})

function formatCell(cell: WorkbookCell): string {
  if (cell instanceof Date) return Number.isNaN(cell.getTime()) ? '' : cell.toISOString().slice(0, 10)
  if (typeof cell === 'number') return Number.isFinite(cell) ? NUMBER_FORMAT.format(cell).replace('.', ',') : ''
  if (typeof cell === 'boolean') return cell ? 'SI' : 'NO'
  return cell ?? ''
}

const lengthWithoutTrailingBlanks = (row: string[]) => row.findLastIndex((text) => text.trim()) + 1

/**
 * Returns a sheet as CSV, without blank rows and columns at its end. Returns an empty text if the sheet has no data.
 */
function sheetToCsv(data: WorkbookCell[][]): string {
  const texts = data.map((row) => Array.from(row, formatCell))
  const rows = texts.slice(0, texts.findLastIndex(lengthWithoutTrailingBlanks) + 1)
  const length = rows.reduce((widest, row) => Math.max(widest, lengthWithoutTrailingBlanks(row)), 0)
  return formatCsv(
    rows.map((row) => Array.from({ length }, (_, column) => row[column])),
    'upload',
  )
}

/** Returns one file for each sheet that contains data. */
export function xlsxSheetsToCsv(fileName: string, sheets: WorkbookSheet[]): Attachment[] {
  const base = fileName.replace(/\.xlsx$/i, '')
  const filled = sheets.map(({ sheet, data }) => ({ sheet, text: sheetToCsv(data) })).filter(({ text }) => text)
  return filled.map(({ sheet, text }) => ({
    name: filled.length > 1 ? `${base} - ${sheet}.csv` : `${base}.csv`,
    type: 'text/csv',
    size: text.length,
    text,
  }))
}
