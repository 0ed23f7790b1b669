import { isRealDay } from '#locale/calendar.ts'
import { writeCsv } from '#locale/csv.ts'
import type { StoredFile } from '../../agent/conversation.ts'
import { refuse } from '../../demo.ts'
import { type Report, writePdfReport } from '../../files/write/pdfReport.ts'
import { type Sheet, writeWorkbook } from '../../files/write/workbook.ts'
import { captionOf, cellText, type Snapshot, type Table } from './snapshot.ts'

/** Spreadsheets allow a sheet's name 31 letters, few signs, and no twin. The note in brackets stands in its first row. */
const sheetName = (title: string, place: number) =>
  `${place + 1} ${title.replace(/ \(.*/, '').replace(/[\\/?*[\]:']/g, ' ')}`.slice(0, 31).trim()

function sheetOf({ title, head, rows }: Table, place: number): Sheet {
  function kindOf(column: number) {
    const cells = rows.map((row) => row[column]).filter((cell) => cell != null)
    if (cells.some((cell) => typeof cell === 'number')) return 'cents'
    return cells.length && cells.every((cell) => isRealDay(String(cell))) ? 'day' : 'text'
  }
  return {
    name: sheetName(title, place),
    title,
    columns: head.map((heading, column) => [heading, column ? 20 : 32, kindOf(column)]),
    rows: rows.map((row) => row.map((cell) => (typeof cell === 'number' ? Math.round(cell * 100) : (cell ?? '')))),
    withoutTotal: true,
  }
}

/** The page's usable width in points, the width of a letter, and how many columns fit. */
const [PAGE_WIDTH, LETTER, MOST_COLUMNS] = [490, 5.1, 6]

function reportOf(snapshot: Snapshot, { title, head, rows }: Table): Report {
  const count = Math.min(head.length, MOST_COLUMNS)
  // Amounts are never cut, so the last column needs no more than its share.
  const step = count > 3 ? PAGE_WIDTH / count : (PAGE_WIDTH - 110) / (count - 1)
  const cut = (text: string) => text.slice(0, Math.floor(step / LETTER))
  const missing = head.length > count ? ` · Faltan ${head.length - count} columnas: están en el Excel` : ''
  return {
    title: `${snapshot.title}: ${title}`,
    subtitle: captionOf(snapshot) + missing,
    columns: head.slice(0, count).map((heading, column) => [cut(heading), 52 + column * step]),
    rows: rows.map((row) =>
      row
        .slice(0, count)
        .map((cell) => (typeof cell === 'number' ? cellText(cell, row) : cut(cellText(cell ?? '-', row)))),
    ),
    withoutTotal: true,
  }
}

function contentOf(snapshot: Snapshot, format: unknown): Uint8Array {
  const { tables } = snapshot
  // A single figure is no table.
  const main = tables.find(({ ofRecords }) => ofRecords) ?? tables.find(({ rows }) => rows.length > 1) ?? tables[0]
  if (!main) return refuse(422, 'Esta sección no tiene cifras para exportar con esos filtros.')
  if (format === 'csv') return new TextEncoder().encode(writeCsv([main.head, ...main.rows], 'semicolon'))
  if (format === 'xlsx') return writeWorkbook(tables.map(sheetOf))
  if (format === 'pdf') return writePdfReport(...tables.map((table) => reportOf(snapshot, table)))
  return refuse(400, 'El formato tiene que ser xlsx, csv o pdf.')
}

export function exportedFile(snapshot: Snapshot, format: unknown): StoredFile {
  const name = `${snapshot.title.replace(/[<>:"/\\|?*]/g, '-')} ${snapshot.day}.${format}`
  return { name, bytes: new Uint8Array(contentOf(snapshot, format)) }
}
