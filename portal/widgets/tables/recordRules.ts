import { matchesSearchText, toSearchText } from '#base/text.ts'
import { asNumber } from '#base/values.ts'
import type { TableColumn, TableRow, WidgetSource } from '#core/api/widgetRecords.ts'
import { formatDate, formatIsoValue } from '#locale/formatDates.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { widgetTexts } from '#locale/texts/widgets.ts'
import type { Translator } from '#locale/translate.ts'
import { dueStateLabel } from '../dueStates.tsx'
import { formatCount, rowCurrency } from '../valueFormats.ts'

const MAX_GROUPS = 30

export const cellText = (row: TableRow, { clave }: TableColumn) => String(row[clave] ?? '')

export const isNumericTableColumn = ({ tipo }: TableColumn) => tipo === 'monto' || tipo === 'numero'

/** Moves the amount to the second column, so that a narrow table shows it without scrolling. */
export function moveAmountToSecondColumn(columns: TableColumn[]): TableColumn[] {
  const amount = columns.find(({ tipo }) => tipo === 'monto')
  return amount ? [...new Set(columns.toSpliced(1, 0, amount))] : columns
}

export const currencyOfTableRow = (row: TableRow, source?: WidgetSource) => rowCurrency({ moneda: row.moneda }, source)

/** Returns the text of a cell. For a state, returns only its key, because `DueStatePill` shows the label. */
export function formatCell(row: TableRow, column: TableColumn, source?: WidgetSource): string {
  const text = cellText(row, column)
  const number = asNumber(row[column.clave])
  if (column.tipo === 'fecha') return formatIsoValue(text) ?? formatDate(text)
  if (column.tipo === 'numero' && number !== undefined) return formatCount(number)
  if (column.tipo === 'monto' && number !== undefined) return formatMoney(number, currencyOfTableRow(row, source))
  return formatIsoValue(text) ?? text
}

/**
 * Returns a function that searches the rows. The first search prepares the text of each row, so that later searches are
 * fast.
 */
export function createRowSearch(
  rows: TableRow[],
  columns: TableColumn[],
  t: Translator<typeof widgetTexts>,
  source?: WidgetSource,
) {
  const searchableTexts = (row: TableRow) =>
    columns.flatMap((column) => {
      const text = cellText(row, column)
      if (!text) return []
      return [text, column.tipo === 'estado' ? dueStateLabel(text, t) : formatCell(row, column, source)]
    })
  let texts: string[] | undefined
  return (query: string) => {
    if (!query) return rows
    texts ??= rows.map((row) => toSearchText(...searchableTexts(row)))
    return rows.filter((_, index) => matchesSearchText(texts?.[index] ?? '', query))
  }
}

/** Whether grouping by this column makes sense: it has 2 to 30 different values. */
export function canGroupBy(rows: TableRow[], column: TableColumn): boolean {
  if (isNumericTableColumn(column) || column.tipo === 'fecha') return false
  const values = new Set<string>()
  return rows.every((row) => values.add(cellText(row, column)).size <= MAX_GROUPS) && values.size > 1
}
