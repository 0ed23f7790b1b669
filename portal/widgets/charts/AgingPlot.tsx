import { Bar } from 'recharts'
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import { chartTexts } from '#locale/texts/charts.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { formatCount, type ValueFormat } from '../valueFormats.ts'
import type { PlotSize } from './ChartFrame.tsx'
import { TooltipBox } from './ChartTooltip.tsx'
import { ColumnsPlot, propsToShowAllLabels } from './ColumnsPlot.tsx'
import { COLUMN_PROPS } from './chartDefaults.ts'
import { fixedAccent } from './colors.ts'

/** The colors of the columns, from the longest overdue amounts to those due furthest in the future. */
const COLORS = ['#a1281f', '#c9372c', '#e34948', '#f08a7e', '#eda100', '#2a78d6', '#6aa1e3', '#a9c8ef']

export function AgingPlot({ points, fmt, ...size }: PlotSize & { points: WidgetPoint[]; fmt: ValueFormat }) {
  const t = useTexts(chartTexts, widgetTexts)
  const labels = [t('chart.oldest'), '61–90', '31–60', '1–30', t('chart.today'), '1–7', '8–30', t('chart.furthest')]
  // Do not spread the point into the row. The chart library passes every field of a row to its column as a prop, and
  // React would use the point's `ref` as a React ref.
  const rows = points.map((point, index) => ({
    point,
    valor: point.valor,
    label: labels[index] ?? point.clave,
    fill: COLORS[index] ?? fixedAccent,
  }))
  return (
    <ColumnsPlot
      {...size}
      title={t('w.aging_label')}
      rows={rows}
      barCategoryGap="7%"
      categoryAxis={propsToShowAllLabels(size.width)}
      tooltip={({ active, payload }) => {
        const bucket: WidgetPoint | undefined = active ? payload[0]?.payload.point : undefined
        return (
          bucket && (
            <TooltipBox title={bucket.clave}>
              <p className="figures">{`${fmt(bucket.valor)} · ${formatCount(bucket.cantidad)} ${t('w.records', { n: bucket.cantidad ?? 0 })}`}</p>
            </TooltipBox>
          )
        )
      }}
    >
      <Bar {...COLUMN_PROPS} dataKey="valor" maxBarSize={44} />
    </ColumnsPlot>
  )
}
