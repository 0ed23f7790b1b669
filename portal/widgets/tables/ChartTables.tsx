// The tables that replace a chart if the user chooses its table view, and helpers for other tables.
import type { ReactNode } from 'react'
import { useElementWidth } from '#base/useElementSize.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { Amount, Series, WidgetPoint } from '#core/api/widgetRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import type { Columns, DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatPeriod } from '#locale/formatDates.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { isGroupedByPeriod, metricLabel } from '../sourceLabels.ts'
import { formatCount, type ValueFormat, widgetValueFormat, withCurrencyOfPoint } from '../valueFormats.ts'

/** Returns a right-aligned column that can be sorted by its value. */
export function createValueColumn<Row>(
  key: string,
  header: ReactNode,
  getValue: (row: Row) => Amount | undefined,
  renderValue: (value: Amount | undefined, row: Row) => ReactNode,
): DataTableColumn<Row> {
  return { key, header, align: 'right', sort: getValue, render: (row) => renderValue(getValue(row), row) }
}

/** Moves the columns `keys` to the front, so that a narrow table shows them without scrolling. */
export function moveColumnsToFront<Row>(keys: string[], columns: Columns<Row>): Columns<Row> {
  const leading = keys.flatMap((key) => columns.find((column) => column.key === key) ?? [])
  return [...leading, ...columns.filter((column) => !leading.includes(column))]
}

type ScrollableTableProps<Row> = {
  label: string
  columns: Columns<Row>
  /** The columns to use if the card is narrower than `under` pixels. */
  narrow?: { under: number; columns: Columns<Row> }
  rows: Row[]
  rowClassName?: () => string
  onRowClick?: (row: Row) => void
  height?: string
}

/** A table that scrolls inside its card, while its header and totals stay visible. */
export function ScrollableTable<Row>({ height = '20rem', columns, narrow, ...table }: ScrollableTableProps<Row>) {
  const [box, width] = useElementWidth()
  return (
    <div ref={box}>
      <DataTable
        {...table}
        columns={narrow && width < narrow.under ? narrow.columns : columns}
        rowKey={(_, index) => index}
        sticky
        maxHeight={`var(--expanded-height, ${height})`}
        className="-mx-3 [&_tfoot]:sticky [&_tfoot]:bottom-0 [&_tfoot]:z-2 [&_tfoot]:bg-surface"
      />
    </div>
  )
}

/** The number of a point's records, and how many of them have no value. */
export function RecordCount({ point }: { point: WidgetPoint }) {
  const t = useTexts(widgetTexts)
  return (
    <>
      {formatCount(point.cantidad)}
      {point.sin_dato ? (
        <span className="text-warn">{` (${formatCount(point.sin_dato)} ${t('w.no_data')})`}</span>
      ) : null}
    </>
  )
}

/** `w` is the widget to which the points belong. */
export function PointsTable({ w: widget, points }: { w: WidgetRecord; points: WidgetPoint[] }) {
  const t = useTexts(widgetTexts)
  const columns: Columns<WidgetPoint> = [
    {
      key: 'clave',
      header: t(isGroupedByPeriod(widget) ? 'w.period' : 'w.concept'),
      truncate: 320,
      sort: ({ clave }) => clave,
      render: ({ clave }) => <PlatformName name={formatPeriod(clave)} size={18} className="flex" />,
    },
    createValueColumn(
      'valor',
      metricLabel(widget.fuente),
      ({ valor }) => valor,
      (valor, point) => widgetValueFormat(withCurrencyOfPoint(point, widget.fuente))(valor),
    ),
    createValueColumn(
      'cantidad',
      <span className="capitalize">{t('w.records')}</span>,
      ({ cantidad }) => cantidad,
      (_, point) => <RecordCount point={point} />,
    ),
  ]
  return <ScrollableTable label={widget.titulo} columns={columns} rows={points} />
}

export function SeriesTable({
  label,
  xs,
  series,
  fmt,
}: {
  label: string
  xs: string[]
  series: Series[]
  /** Formats a value as text. */
  fmt: ValueFormat
}) {
  const t = useTexts(widgetTexts)
  const columns: Columns<string> = [
    { key: 'x', header: t('w.period'), render: (key) => <span className="figures">{formatPeriod(key)}</span> },
    ...series.map(({ nombre, valores }, column) => ({
      key: `s${column}`,
      header: nombre,
      align: 'right' as const,
      render: (_: string, index: number) => fmt(valores[index]),
    })),
  ]
  return <ScrollableTable label={label} columns={columns} rows={xs} />
}
