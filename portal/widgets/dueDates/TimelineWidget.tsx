import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { TimelineData, TimelineItem } from '#core/api/treasuryRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { agendaTexts } from '#locale/texts/dueDates.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { DueStatePill } from '../dueStates.tsx'
import { WidgetNote } from '../notices.tsx'
import { createValueColumn, moveColumnsToFront, ScrollableTable } from '../tables/ChartTables.tsx'
import { formatCount, rowCurrency, type ValueFormat, widgetValueFormat } from '../valueFormats.ts'
import { TIMELINE_TONES } from './dueStateClasses.ts'
import { TimelineChart } from './TimelineChart.tsx'

/** `d` is the widget's data, and `f` formats an amount. */
function TimelineTable({ label, d: payload, f: format }: { label: string; d: TimelineData; f: ValueFormat }) {
  const t = useTexts(agendaTexts, widgetTexts)
  const columns: Columns<TimelineItem> = [
    {
      key: 'numero',
      header: t('due.voucher'),
      render: ({ numero }) => <span className="figures">{numero ?? MISSING}</span>,
    },
    { key: 'etiqueta', header: t('due.customer'), truncate: 260, render: ({ etiqueta }) => etiqueta },
    { key: 'plataforma', header: t('due.platform'), truncate: 180, render: ({ plataforma }) => plataforma },
    { key: 'inicio', header: t('due.start'), tabular: true, render: ({ inicio }) => formatDate(inicio) },
    { key: 'fin', header: t('due.end'), tabular: true, render: ({ fin }) => formatDate(fin) },
    createValueColumn('dias', t('due.days'), ({ dias }) => dias, formatCount),
    createValueColumn('importe', t('due.amount'), ({ importe }) => importe, format),
    {
      key: 'estado',
      header: t('due.status'),
      render: ({ estado }) => <DueStatePill state={estado} tones={TIMELINE_TONES} />,
    },
  ]
  if (!payload.items.length) return <EmptyState>{t('w.cron_none')}</EmptyState>
  const narrow = { under: 620, columns: moveColumnsToFront(['etiqueta', 'importe', 'fin'], columns) }
  return (
    <ScrollableTable
      label={label}
      columns={columns}
      narrow={narrow}
      rows={payload.items}
      rowClassName={() => 'not-hover:even:bg-soft/50'}
    />
  )
}

export function TimelineWidget({
  w: widget,
  d: payload,
  asTable,
}: {
  /** The widget. */
  w: WidgetRecord
  /** The widget's data. */
  d: TimelineData
  asTable?: boolean
}) {
  const t = useTexts(widgetTexts)
  return (
    <>
      {asTable ? (
        <TimelineTable label={widget.titulo} d={payload} f={widgetValueFormat(widget.fuente)} />
      ) : (
        <TimelineChart d={payload} currency={rowCurrency({}, widget.fuente)} />
      )}
      {payload.hay_mas && (
        <WidgetNote>
          {t('w.cron_more', { n: formatCount(payload.items.length), total: formatCount(payload.total) })}
        </WidgetNote>
      )}
    </>
  )
}
