import { useElementWidth } from '#base/useElementSize.ts'
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { chartTexts } from '#locale/texts/charts.ts'
import { useTexts } from '#locale/translate.ts'
import { createValueColumn } from '../tables/ChartTables.tsx'
import { formatCount } from '../valueFormats.ts'
import { formatTaxLineAmount, formatTaxRate, type TaxLinesProps, TaxTotal, taxLineRate } from './taxLines.tsx'

const MIN_WIDTH_FOR_ALL_COLUMNS = 600

export function TaxLinesTable({ points, source, onPick }: TaxLinesProps) {
  const t = useTexts(chartTexts)
  const [box, width] = useElementWidth()
  const showsAllColumns = width >= MIN_WIDTH_FOR_ALL_COLUMNS
  const formatAmount = (amount: WidgetPoint['bruto'], line: WidgetPoint) => formatTaxLineAmount(amount, line, source)
  const renderNameWithRate = (line: WidgetPoint) => (
    <TwoLines secondLine={formatTaxRate(taxLineRate(line))}>{line.clave}</TwoLines>
  )
  const columns = [
    {
      key: 'clave',
      header: t('taxline.tax'),
      truncate: 320,
      sort: (line: WidgetPoint) => line.clave,
      render: (line: WidgetPoint) => (showsAllColumns ? line.clave : renderNameWithRate(line)),
    },
    createValueColumn('valor', t('taxline.deducted'), (line: WidgetPoint) => line.valor, formatAmount),
    createValueColumn(
      'base',
      t('taxline.basis'),
      (line: WidgetPoint) => line.base_impuesto ?? line.bruto,
      formatAmount,
    ),
    createValueColumn('tasa', '%', taxLineRate, formatTaxRate),
    createValueColumn('cantidad', t('taxline.entries_head'), (line: WidgetPoint) => line.cantidad, formatCount),
  ]
  return (
    <div ref={box}>
      <DataTable
        columns={showsAllColumns ? columns : columns.slice(0, 2)}
        rows={points}
        rowKey={(line) => points.indexOf(line)}
        onRowClick={onPick && ((line) => onPick(points.indexOf(line)))}
        className="-mx-3"
      />
      <TaxTotal label={t('taxline.total_shown')} points={points} source={source} />
    </div>
  )
}
