import { joinWithDots } from '#base/text.ts'
import { isValidDay } from '#locale/calendar.ts'
import { formatCsv } from '#locale/csv.ts'
import type { StoredFile } from '../../agent/conversation.ts'
import { rejectRequest } from '../../demo.ts'
import { type Report, writePdfReport } from '../../files/write/pdfReport.ts'
import { type Sheet, writeWorkbook } from '../../files/write/workbook.ts'
import { formatCell, type Snapshot, snapshotCaption, type Table } from './snapshot.ts'

/**
 * Returns a sheet name that spreadsheets accept: unique, at most 31 characters long, and without forbidden characters.
 * If the title has a note in brackets, keeps only its currency.
 */
const sheetName = (title: string, index: number) =>
  `${index + 1} ${title.replace(/ \(([A-Z]{3}\b)?.*/, ' $1').replace(/[\\/?*[\]:']/g, ' ')}`.slice(0, 31).trim()

function toSheet(snapshot: Snapshot, { title, head, rows, plain, isOwn }: Table, index: number): Sheet {
  function kindOf(column: number) {
    const cells = rows.map((row) => row[column]).filter((cell) => cell != null)
    if (cells.some((cell) => typeof cell === 'number')) return plain[column] ? 'number' : 'cents'
    return cells.length && cells.every((cell) => isValidDay(String(cell))) ? 'day' : 'text'
  }
  return {
    name: sheetName(title, index),
    ...(!isOwn && { title, subtitle: snapshotCaption(snapshot) }),
    columns: head.map((heading, column) => [heading, column ? 20 : 32, kindOf(column)]),
    rows: rows.map((row) =>
      row.map((cell, column) => (typeof cell === 'number' && !plain[column] ? Math.round(cell * 100) : (cell ?? ''))),
    ),
    withoutTotal: true,
  }
}

/** In points: where the columns begin, their total width, the width of a character, and the gap after each column. */
const [LEFT_EDGE, TABLE_WIDTH, CHARACTER_WIDTH, COLUMN_GAP] = [56, 483, 5, 9]
const MAX_COLUMNS = 6

/**
 * Returns a table as a PDF report. Columns are as wide as their cells; if they do not fit, long texts are cut, never an
 * amount.
 */
function toReport(snapshot: Snapshot, table: Table): Report {
  const { title, head, rows } = table
  const lines = [head, ...rows.map((row) => row.map((cell, column) => formatCell(table, cell ?? '-', row, column)))]
  const columns = head.slice(0, MAX_COLUMNS).map((_, column) => ({
    longest: lines.reduce((most, line) => Math.max(most, line[column]?.length ?? 0), 0),
    ofAmounts: rows.some((row) => typeof row[column] === 'number'),
  }))
  let most = Math.max(...columns.map(({ longest }) => longest))
  const characterCountOf = ({ longest, ofAmounts }: (typeof columns)[number]) =>
    ofAmounts ? longest : Math.min(longest, most)
  const spareWidth = () =>
    TABLE_WIDTH - columns.reduce((sum, column) => sum + characterCountOf(column) * CHARACTER_WIDTH + COLUMN_GAP, 0)
  while (most > 8 && spareWidth() < 0) most--

  const shown = lines.map((line) =>
    columns.map(({ ofAmounts }, column) => {
      const text = line[column] ?? ''
      return ofAmounts || text.length <= most ? text : `${text.slice(0, most - 1).trimEnd()}…`
    }),
  )
  const share = Math.max(0, spareWidth()) / columns.length
  let end = LEFT_EDGE
  const positionedColumns = columns.map((column, index): Report['columns'][number] => {
    const start = end
    end += characterCountOf(column) * CHARACTER_WIDTH + COLUMN_GAP + share
    const heading = shown[0]?.[index] ?? ''
    return column.ofAmounts ? [heading, end - COLUMN_GAP, 'end'] : [heading, start]
  })
  const missing = head.length - columns.length
  return {
    title: title.startsWith(snapshot.title) ? title : `${snapshot.title}: ${title}`,
    subtitle: joinWithDots(
      snapshotCaption(snapshot),
      missing === 1 && 'Falta una columna: está en el Excel',
      missing > 1 && `Faltan ${missing} columnas: están en el Excel`,
    ),
    columns: positionedColumns,
    rows: shown.slice(1),
    withoutTotal: true,
  }
}

function renderFile(snapshot: Snapshot, format: unknown): Uint8Array {
  const { tables } = snapshot
  // Prefer a table with several rows over a single figure.
  const main = tables.find(({ ofRecords }) => ofRecords) ?? tables.find(({ rows }) => rows.length > 1) ?? tables[0]
  if (!main) return rejectRequest(422, 'Esta sección no tiene cifras para exportar con esos filtros.')
  if (format === 'csv') return new TextEncoder().encode(formatCsv([main.head, ...main.rows], 'semicolon'))
  if (format === 'xlsx') return writeWorkbook(tables.map((table, index) => toSheet(snapshot, table, index)))
  if (format === 'pdf') return writePdfReport(...tables.map((table) => toReport(snapshot, table)))
  return rejectRequest(400, 'El formato tiene que ser xlsx, csv o pdf.')
}

export function exportSnapshot(snapshot: Snapshot, format: unknown): StoredFile {
  const { title, filters, day } = snapshot
  // A CSV file has no caption, so its name contains the filters.
  const subject = format === 'csv' && filters ? `${title} (${filters.slice(0, 120)})` : title
  const name = `${subject.replace(/[<>:"/\\|?*]/g, '-')} ${day}.${format}`
  return { name, bytes: new Uint8Array(renderFile(snapshot, format)) }
}
