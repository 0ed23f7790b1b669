import type { Amount, WidgetPoint, WidgetSource } from '#core/api/widgetRecords.ts'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { RecordCount } from '../tables/ChartTables.tsx'
import { formatCount, formatShare, magnitude, sumOf } from '../valueFormats.ts'
import { areTaxLines } from '../widgetCsv.ts'
import type { PointsProps } from './BarList.tsx'
import { TaxLinesList } from './TaxLinesList.tsx'

const Share = ({ ratio }: { ratio: number }) => (
  <span className="flex items-center gap-2.5">
    <span className="@max-md:hidden h-1.5 min-w-16 flex-1 rounded-full bg-ink/7">
      <span style={{ width: `${Math.max(1.5, ratio * 100)}%` }} className="block h-full rounded-full bg-accent" />
    </span>
    <span className="figures ml-auto w-11 text-right text-caption text-muted">{formatShare(ratio)}</span>
  </span>
)

type Props = PointsProps & { total: Amount; count?: string; source?: WidgetSource }

export function BreakdownTable({ points, fmt, total, count, source, onPick }: Props) {
  const t = useTexts(widgetTexts)
  if (areTaxLines(points)) return <TaxLinesList points={points} source={source} onPick={onPick} />
  const whole = sumOf(points.map(magnitude)) || 1
  const columns: Columns<WidgetPoint> = [
    { key: 'clave', header: t('w.concept'), truncate: 280, render: ({ clave }) => clave, footer: t('w.total') },
    { key: 'valor', header: t('w.m_imp'), align: 'right', render: ({ valor }) => fmt(valor), footer: fmt(total) },
    { key: 'parte', header: t('widget.share'), render: (point) => <Share ratio={magnitude(point) / whole} /> },
    {
      key: 'cantidad',
      header: <span className="capitalize">{count ?? t('w.records')}</span>,
      align: 'right',
      render: (point) => <RecordCount point={point} />,
      footer: formatCount(sumOf(points.map(({ cantidad }) => cantidad))),
    },
  ]
  return (
    <DataTable
      label={t('widget.share')}
      columns={columns}
      rows={points}
      rowKey={(_, index) => index}
      onRowClick={onPick && ((point) => onPick(points.indexOf(point)))}
      className="-mx-3"
    />
  )
}
