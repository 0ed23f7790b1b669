import type { RecordRow, TablePayload, WidgetSource } from '#core/api/widgetRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { EmptyWidgetNotice, WidgetNote } from '../notices.tsx'
import { formatCount, rowCurrency } from '../valueFormats.ts'
import { createValueColumn, moveColumnsToFront, ScrollableTable } from './ChartTables.tsx'
import { RecordsTable } from './RecordsTable.tsx'

type Row = RecordRow & { moneda?: string }

/** Shows rows in standard columns, because the server has not defined any. */
function StandardColumnsTable({ rows, source }: { rows: Row[]; source?: WidgetSource }) {
  const t = useTexts(widgetTexts)
  const formatAmount = (amount: Row['neto'] | undefined, row: Row) => formatMoney(amount, rowCurrency(row, source))
  const renderMuted = (text: string) => <span className="text-muted">{text}</span>
  const formatVoucher = (row: Row) =>
    row.comprobante || (row.tipo_documento === 'resumen_diario' ? t('w.daily_summary') : MISSING)
  const possible: Array<DataTableColumn<Row> | false> = [
    {
      key: 'fecha',
      header: t('w.date'),
      tabular: true,
      sort: ({ fecha }) => fecha,
      render: ({ fecha }) => formatDate(fecha),
    },
    rows.some(({ plataforma }) => plataforma !== rows[0]?.plataforma) && {
      key: 'plataforma',
      header: t('w.platform'),
      render: ({ plataforma }) => <PlatformName name={plataforma} size={18} className="flex" />,
    },
    { key: 'comprobante', header: t('w.voucher'), align: 'right', render: (row) => renderMuted(formatVoucher(row)) },
    rows.some(({ comercio }) => comercio) && {
      key: 'comercio',
      header: t('w.store'),
      truncate: 220,
      render: ({ comercio }) => comercio || MISSING,
    },
    rows.some(({ detalle }) => detalle) && {
      key: 'detalle',
      header: t('w.detail'),
      truncate: 200,
      render: ({ detalle }) => renderMuted(detalle || MISSING),
    },
    createValueColumn('bruto', t('w.gross'), ({ bruto }) => bruto, formatAmount),
    createValueColumn(
      'neto',
      t('w.net'),
      ({ neto }) => neto,
      (amount, row) => <b className="font-semibold">{formatAmount(amount, row)}</b>,
    ),
  ]
  const columns = possible.filter((column) => column !== false)
  return (
    <ScrollableTable
      label={t('w.detail')}
      columns={columns}
      narrow={{ under: 800, columns: moveColumnsToFront(['fecha', 'neto'], columns) }}
      rows={rows}
      height="var(--records-height, 28rem)"
    />
  )
}

type Props = {
  /** The table's data. */
  d: TablePayload
  /** The source of the widget. Has the currency for rows that do not name one. */
  source?: WidgetSource
  /** The key under which the hidden columns are stored. */
  storageId?: string
}

export function TableWidget({ d: payload, source, storageId }: Props) {
  const t = useTexts(widgetTexts)
  const { columnas, filas, total_filas: totalRows = 0 } = payload
  if (!filas?.length) return <EmptyWidgetNotice />
  const hasUnsentRows = totalRows > filas.length
  return (
    <>
      {columnas ? (
        <RecordsTable
          key={storageId}
          columns={columnas}
          rows={filas}
          totals={payload.totales}
          hasUnsentRows={hasUnsentRows}
          source={source}
          storageId={storageId}
        />
      ) : (
        <StandardColumnsTable rows={filas as Row[]} source={source} />
      )}
      {hasUnsentRows && (
        <WidgetNote>
          {t('w.show_recent')} {formatCount(filas.length)} {t('w.most_recent')} {formatCount(totalRows)}.{' '}
          {t('w.for_all')}
        </WidgetNote>
      )}
    </>
  )
}
