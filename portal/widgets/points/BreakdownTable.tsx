import type { Amount, WidgetPoint, WidgetSource } from '#core/api/widgetRecords.ts'
import type { Columns } from '#kit/table/columns.ts'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { RecordCount, ScrollableTable } from '../tables/ChartTables.tsx'
import { formatCount, formatShare, magnitude, sumOf } from '../valueFormats.ts'
import { areTaxLines } from '../widgetCsv.ts'
import type { PointsProps } from './BarList.tsx'
import { TaxLinesList } from './TaxLinesList.tsx'

const ShareBar = ({ ratio }: { ratio: number }) => (
  <span className="flex items-center gap-2.5">
    <span className="h-1.5 min-w-16 flex-1 rounded-full bg-ink/7">
      <span style={{ width: `${Math.max(1.5, ratio * 100)}%` }} className="block h-full rounded-full bg-accent" />
    </span>
    <span className="figures ml-auto w-11 text-right text-caption text-muted">{formatShare(ratio)}</span>
  </span>
)

type Props = PointsProps & { total: Amount; source?: WidgetSource }

export function BreakdownTable({ points, fmt, total, source, onPick }: Props) {
  const t = useTexts(widgetTexts)
  if (areTaxLines(points)) return <TaxLinesList points={points} source={source} onPick={onPick} />
  const totalMagnitude = sumOf(points.map(magnitude)) || 1
  const shareOf = (point: WidgetPoint) => magnitude(point) / totalMagnitude
  const records = formatCount(sumOf(points.map(({ cantidad }) => cantidad)))
  const concept = { key: 'clave', header: t('w.concept'), truncate: 320 }
  const amount = { key: 'valor', header: t('w.m_imp'), align: 'right' } as const
  const columns: Columns<WidgetPoint> = [
    { ...concept, render: ({ clave }) => clave, footer: t('w.total') },
    { ...amount, render: ({ valor }) => fmt(valor), footer: fmt(total) },
    { key: 'parte', header: t('widget.share'), render: (point) => <ShareBar ratio={shareOf(point)} /> },
    {
      key: 'cantidad',
      header: <span className="capitalize">{t('w.records')}</span>,
      align: 'right',
      render: (point) => <RecordCount point={point} />,
      footer: records,
    },
  ]
  const narrowColumns: Columns<WidgetPoint> = [
    {
      ...concept,
      render: (point) => (
        <TwoLines
          secondLine={
            <>
              <RecordCount point={point} /> {t('w.records', { n: point.cantidad ?? 0 })}
            </>
          }
        >
          {point.clave}
        </TwoLines>
      ),
      footer: <TwoLines secondLine={`${records} ${t('w.records', { n: records })}`}>{t('w.total')}</TwoLines>,
    },
    {
      ...amount,
      render: (point) => <TwoLines secondLine={formatShare(shareOf(point))}>{fmt(point.valor)}</TwoLines>,
      footer: fmt(total),
    },
  ]
  return (
    <ScrollableTable<WidgetPoint>
      label={t('widget.share')}
      columns={columns}
      narrow={{ under: 440, columns: narrowColumns }}
      rows={points}
      onRowClick={onPick && ((point) => onPick(points.indexOf(point)))}
      height="28rem"
    />
  )
}
