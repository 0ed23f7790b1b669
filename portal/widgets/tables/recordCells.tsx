import type { ReactNode } from 'react'
import { asNumber } from '#base/values.ts'
import type { Amount, TableColumn, TableRow, WidgetSource } from '#core/api/widgetRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import type { DataTableGroup } from '#kit/table/buildTableLines.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { DueStateLabel, DueStatePill } from '../dueStates.tsx'
import { formatCount, formatSumsByCurrency, sumOf } from '../valueFormats.ts'
import { cellText, currencyOfTableRow, formatCell, isNumericTableColumn } from './recordRules.ts'

const INSTITUTION_COLUMNS = ['plataforma', 'banco', 'datos.banco', 'datos.banco_nombre']

export function renderRecordCell(row: TableRow, column: TableColumn, source?: WidgetSource): ReactNode {
  const { clave, tipo } = column
  const text = cellText(row, column)
  if (!text) return <span className="text-muted">{MISSING}</span>
  if (tipo === 'estado') return <DueStatePill state={text} />
  if (INSTITUTION_COLUMNS.includes(clave)) return <PlatformName name={text} size={18} className="flex" />
  const shown = formatCell(row, column, source)
  if (tipo === 'fecha') return <span className="figures">{shown}</span>
  return tipo === 'monto' && clave === 'neto' ? <span className="font-semibold">{shown}</span> : shown
}

/**
 * Formats the server's total of a column. Returns a dash if the rows have several currencies, because the total mixes
 * them.
 */
export function formatColumnTotal(
  total: Amount | undefined,
  column: TableColumn,
  rows: TableRow[],
  source?: WidgetSource,
) {
  if (column.tipo !== 'monto') return formatCount(total)
  const [currency, ...others] = new Set(rows.map((row) => currencyOfTableRow(row, source)))
  return others.length ? MISSING : formatMoney(total, currency)
}

function Subtotal({ rows, column, source }: { rows: TableRow[]; column: TableColumn; source?: WidgetSource }) {
  const t = useTexts(widgetTexts)
  const rowsWithValue = rows.filter((row) => asNumber(row[column.clave]) !== undefined)
  if (!rowsWithValue.length) return MISSING
  const amount = (row: TableRow) => Number(row[column.clave])
  const sums =
    column.tipo === 'monto'
      ? formatSumsByCurrency(rowsWithValue, amount, (row) => currencyOfTableRow(row, source))
      : [formatCount(sumOf(rowsWithValue.map(amount)))]
  return (
    <span className="relative whitespace-pre">
      <span>{sums.join('\n')}</span>
      {rowsWithValue.length < rows.length && (
        <abbr title={t('w.no_data')} className="absolute pl-0.5 text-warn no-underline">
          *
        </abbr>
      )}
    </span>
  )
}

export function createGrouping(
  column: TableColumn,
  visible: TableColumn[],
  source?: WidgetSource,
): DataTableGroup<TableRow> {
  return {
    by: (row) => cellText(row, column),
    label(key) {
      if (!key) return MISSING
      if (column.clave === 'plataforma') return <PlatformName name={String(key)} size={16} />
      return (
        <span className="whitespace-nowrap">
          {column.tipo === 'estado' ? <DueStateLabel state={String(key)} /> : key}
        </span>
      )
    },
    subtotal: (rows) =>
      Object.fromEntries(
        visible
          .filter(isNumericTableColumn)
          .map((each) => [each.clave, <Subtotal key={each.clave} rows={rows} column={each} source={source} />]),
      ),
  }
}
