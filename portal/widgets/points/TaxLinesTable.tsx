import { useElementWidth } from '#base/useElementSize.ts'
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { chartTexts } from '#locale/texts/charts.ts'
import { useTexts } from '#locale/translate.ts'
import { figureColumn } from '../tables/ChartTables.tsx'
import { formatCount } from '../valueFormats.ts'
import { formatRate, lineMoney, lineRate, type TaxLinesProps, TaxTotal } from './taxLines.tsx'

const WIDE_FROM = 600

export function TaxLinesTable({ points, source, onPick }: TaxLinesProps) {
  const t = useTexts(chartTexts)
  const [box, width] = useElementWidth()
  const wide = width >= WIDE_FROM
  const money = (amount: WidgetPoint['bruto'], line: WidgetPoint) => lineMoney(amount, line, source)
  const withRate = (line: WidgetPoint) => <TwoLines secondLine={formatRate(lineRate(line))}>{line.clave}</TwoLines>
  const columns = [
    {
      key: 'clave',
      header: t('taxline.tax'),
      truncate: 320,
      sort: (line: WidgetPoint) => line.clave,
      render: (line: WidgetPoint) => (wide ? line.clave : withRate(line)),
    },
    figureColumn('valor', t('taxline.deducted'), (line: WidgetPoint) => line.valor, money),
    figureColumn('base', t('taxline.basis'), (line: WidgetPoint) => line.base_impuesto ?? line.bruto, money),
    figureColumn('tasa', '%', lineRate, formatRate),
    figureColumn('cantidad', t('taxline.entries_head'), (line: WidgetPoint) => line.cantidad, formatCount),
  ]
  return (
    <div ref={box}>
      <DataTable
        columns={wide ? columns : columns.slice(0, 2)}
        rows={points}
        rowKey={(line) => points.indexOf(line)}
        onRowClick={onPick && ((line) => onPick(points.indexOf(line)))}
        className="-mx-3"
      />
      <TaxTotal label={t('taxline.total_shown')} points={points} source={source} />
    </div>
  )
}
