/*
 * Loads the days behind an open row of the tax list and shows them as a table with a total. The
 * row and the table's filters are combined into one set of parameters, which serves both as the
 * key of the request and as its query. The record that comes back feeds the title, the table, the
 * clipboard text and the CSV file, so these agree with each other.
 */
import type { ReactNode } from 'react'
import { useElementWidth } from '#base/useElementSize.ts'
import { isRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { Query } from '#core/api/path.ts'
import type { TaxDailyRecord, TaxDayFigures } from '#core/api/taxRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { RecordPanel } from '#workspaces/shared/analytics/record/RecordPanel.tsx'
import { useRecordDetail } from '#workspaces/shared/analytics/record/useRecordDetail.ts'
import { NOT_REPORTED } from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import { validateResponse } from '#workspaces/shared/validateResponse.ts'
import { RateCell } from '../concepts/RateCell.tsx'
import type { TaxGroupRow } from '../concepts/taxGroups.ts'
import { formatSingleRate } from '../concepts/taxRates.ts'
import type { TaxesRequest } from '../taxesControls.ts'
import { useTaxesTexts } from '../taxesTexts.ts'
import { createDaysCsv, formatDayCount, formatDaysForClipboard } from './dailyExports.ts'

const FRESH_MS = 30_000
/**
 * If the table is narrower than this (in pixels), it scrolls sideways, so the amounts are shown first, next to the
 * days.
 */
const MIN_WIDTH_FOR_ALL_COLUMNS = 480
/**
 * Keeps the total in view while the days scroll inside the box of limited height. The background
 * and the z-index are needed so that rows passing beneath the total do not show through.
 */
const STICKY_TOTAL = '[&_tfoot]:sticky [&_tfoot]:bottom-0 [&_tfoot]:z-1 [&_tfoot]:bg-surface'

/**
 * Days without a total fail the check, because the footers and the clipboard text read the figures
 * of `total` directly. An answer with no days passes without one, since the panel then has its own
 * empty text.
 */
const fetchDays = (query: Query, signal?: AbortSignal) =>
  validateResponse(apiClient.taxDaily(query, signal), ({ dias, total }) => !dias.length || isRecord(total))

function DaysTable({ record: { dias, total } }: { record: TaxDailyRecord }) {
  const t = useTaxesTexts()
  const [box, width] = useElementWidth()
  // The same `render` formats the days and the total, so a footer cannot differ in format from its
  // column. The header doubles as the column key and must therefore be unique within the table.
  const figureColumn = (header: string, render: (figures: TaxDayFigures) => ReactNode) =>
    ({ key: header, header, align: 'right', render, footer: render(total) }) as const
  // Kept apart from the other figures because its place depends on the width. At 479 pixels it
  // comes right after the date. From 480 pixels, and also at a width of 0, it comes last.
  const amount = figureColumn(t('taxes.amount'), (day) => formatMoney(day.importe))
  const detailColumns = [
    figureColumn(t('taxes.head_count'), (day) => formatNumber(day.liquidaciones)),
    figureColumn(t('taxes.base'), (day) => formatMoney(day.base)),
    figureColumn(t('taxes.rate'), (day) => <RateCell {...formatSingleRate(day.alicuota, day.alicuota_fuente, t)} />),
  ]
  return (
    <div ref={box}>
      <DataTable<TaxDailyRecord['dias'][number]>
        label={t('taxes.daily_title')}
        sticky
        density="compacta"
        rows={dias}
        rowKey={({ fecha }) => fecha}
        columns={[
          {
            key: 'fecha',
            header: t('an.date'),
            tabular: true,
            render: ({ fecha }) => formatDate(fecha),
            footer: t('taxes.period_total'),
          },
          ...(width > 0 && width < MIN_WIDTH_FOR_ALL_COLUMNS ? [amount, ...detailColumns] : [...detailColumns, amount]),
        ]}
        className={`max-h-80 rounded-control border bg-surface print:max-h-none ${STICKY_TOTAL}`}
      />
    </div>
  )
}

/** Shows the deductions of a table row day by day. `filters` are the request parameters of that table. */
export function TaxDailyPanel({ row, filters }: { row: TaxGroupRow; filters: TaxesRequest }) {
  const t = useTaxesTexts()
  // The order of the spread matters: `plataforma` and `origen` follow it and replace the table's
  // values, so the request is as narrow as the row. A row that merges several platforms has no
  // platform code and falls back to the table's filter. A row without a jurisdiction code sends
  // `NOT_REPORTED`, the same marker that grouping uses in its keys.
  const parameters = {
    concepto: row.concepto_codigo,
    jurisdiccion: row.jurisdiccion_codigo || NOT_REPORTED,
    ...filters,
    plataforma: row.plataforma_query || filters.plataforma,
    origen: row.origen,
  }
  // The parameters are part of the key, so another row or another filter leads to a separate
  // request instead of reusing these days.
  const query = useRecordDetail(['tax-daily', parameters], (signal) => fetchDays(parameters, signal), FRESH_MS)
  // The name in the title comes from the record, but the badge's code comes from the row. The CSV
  // file needs the row too, for the codes in its name and as a fallback for the platform text.
  return (
    <RecordPanel
      query={query}
      isEmpty={({ dias }) => !dias.length}
      empty={t('taxes.no_days')}
      title={(record) => (
        <>
          {t('taxes.daily_title')}
          <Pill className="border bg-surface">{formatDayCount(record, t)}</Pill>
          {record.plataforma && (
            <Pill className="max-w-full border bg-surface pl-0.75">
              <PlatformName platform={row.plataforma_query} name={record.plataforma} size={16} />
            </Pill>
          )}
        </>
      )}
      copy={(record) => formatDaysForClipboard(record, t)}
      csv={(record) => createDaysCsv(record, row, t)}
    >
      {(record) => <DaysTable record={record} />}
    </RecordPanel>
  )
}
