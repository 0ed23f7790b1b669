/*
 * Chooses between an empty state, a table of the raw rows and the drawn chart. For the table,
 * visualizationColumns derives the columns from the design and the rows, and formatCell turns each
 * value into text by its type and the format of its column.
 */
import { asRecord } from '#base/values.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate, formatIsoValue } from '#locale/formatDates.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { currentLocale } from '#locale/regions.ts'
import { designedTexts } from '#locale/texts/designed.ts'
import { useTexts } from '#locale/translate.ts'
import { ScrollableTable } from '../tables/ChartTables.tsx'
import { DesignedChart } from './DesignedChart.tsx'
import { visualizationColumns } from './visualizationColumns.ts'

type Props = { design: unknown; rows: unknown[]; title: string; asTable?: boolean }
type Row = Record<string, unknown>

/** Formats a text if it is a date or a timestamp. If a timestamp has no time zone, its time is shown unchanged. */
const formatIfDate = (text: string) =>
  formatIsoValue(text) ??
  text.replace(/^(\d{4}-\d\d-\d\d)[T ](\d\d:\d\d)[\d:.]*$/, (_, day, time) => `${formatDate(day)} ${time}`)

/**
 * Missing values are caught first, since String would turn them into the word "null". A percentage
 * is stored as a fraction: 0.1234 becomes 12,34 %. Formats apply to numbers only, so a numeric
 * string is shown as text.
 */
function formatCell(value: unknown, format?: string) {
  if (value == null) return MISSING
  if (typeof value !== 'number') return formatIfDate(String(value))
  if (format === 'percent') return `${formatNumber(value * 100, 2)} %`
  if (format !== 'money') return formatNumber(value, 6)
  return value.toLocaleString(currentLocale(), { minimumFractionDigits: 2, maximumFractionDigits: 2 })
}

function RowsTable({ design, rows, title }: Props) {
  const records = rows.map(asRecord)
  const columns: Columns<Row> = visualizationColumns(design, records).map(({ key, title, format }) => ({
    key,
    header: title,
    align: records.some((row) => typeof row[key] === 'number') ? 'right' : 'left',
    tabular: true,
    // Numbers stay numbers, so that 9000 sorts before 12000, which it would not do as text.
    sort: ({ [key]: value }) => (value == null || typeof value === 'number' ? value : String(value)),
    render: (row) => formatCell(row[key], format),
  }))
  return <ScrollableTable label={title} columns={columns} rows={records} height="28rem" />
}

/** Shows a designed chart, or its rows as a table. The table needs neither Vega nor a valid design. */
export function VisualizationView({ asTable, ...props }: Props) {
  // The hook must run before the early return, because React needs the same hooks on every render.
  const t = useTexts(designedTexts)
  if (!props.rows.length) return <EmptyState className="h-full">{t('designed.empty')}</EmptyState>
  return asTable ? <RowsTable {...props} /> : <DesignedChart {...props} />
}
