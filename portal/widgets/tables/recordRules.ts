import { searchText } from '#base/text.ts'
import type { TableColumn, TableRow } from '#core/api/widgetRecords.ts'

const MOST_GROUPS = 30

export const cellText = (row: TableRow, { clave }: TableColumn) => String(row[clave] ?? '')

export const isNumeric = ({ tipo }: TableColumn) => tipo === 'monto' || tipo === 'numero'

/** For a narrow table, where what stands further on waits beyond its edge. */
export function amountBesideFirst(columns: TableColumn[]): TableColumn[] {
  const amount = columns.find(({ tipo }) => tipo === 'monto')
  return amount ? [...new Set(columns.toSpliced(1, 0, amount))] : columns
}

/** Prepares the rows once, so that each keystroke only compares texts. */
export function rowSearch(rows: TableRow[], columns: TableColumn[]) {
  const texts = rows.map((row) => searchText(...columns.map((column) => cellText(row, column))))
  return (query: string) => (query ? rows.filter((_, place) => texts[place]?.includes(query)) : rows)
}

export function canGroupBy(rows: TableRow[], column: TableColumn): boolean {
  if (isNumeric(column) || column.tipo === 'fecha') return false
  const values = new Set<string>()
  return rows.every((row) => values.add(cellText(row, column)).size <= MOST_GROUPS) && values.size > 1
}
