import { Bar } from 'recharts'
import type { CrmStageSummary } from '#core/api/crm.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { PlotSize } from '#widgets/charts/ChartFrame.tsx'
import { ChartTooltip } from '#widgets/charts/ChartTooltip.tsx'
import { ColumnsPlot, propsToShowAllLabels } from '#widgets/charts/ColumnsPlot.tsx'
import { COLUMN_PROPS, SPANISH_TICK_PROPS } from '#widgets/charts/chartDefaults.ts'
import { chartColors, toneColors } from '#widgets/charts/colors.ts'

/**
 * The color of the total. It is paler than the accent color, because in a theme with a green accent, the full color
 * would look like the weighted bar beside it.
 */
const TOTAL_COLOR = `color-mix(in srgb, ${chartColors.accent} 45%, ${chartColors.surface})`
const BAR = { ...COLUMN_PROPS, maxBarSize: 32 }

export function FunnelPlot({ stages, currency, ...size }: PlotSize & { stages: CrmStageSummary[]; currency: string }) {
  const rows = stages.map(({ label, totalCents, weightedCents }) => ({
    label,
    Total: Math.round(totalCents / 100),
    Ponderado: Math.round(weightedCents / 100),
  }))
  return (
    <ColumnsPlot
      {...size}
      title="Monto total y ponderado de cada etapa"
      rows={rows}
      categoryAxis={propsToShowAllLabels(size.width)}
      valueAxis={SPANISH_TICK_PROPS}
      tooltip={<ChartTooltip fmt={(value) => formatMoney(value, currency)} />}
    >
      <Bar {...BAR} dataKey="Total" fill={TOTAL_COLOR} />
      <Bar {...BAR} dataKey="Ponderado" fill={toneColors.green} />
    </ColumnsPlot>
  )
}
