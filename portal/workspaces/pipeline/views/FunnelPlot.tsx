import { Bar, BarChart, CartesianGrid, Tooltip, XAxis, YAxis } from 'recharts'
import type { CrmStageSummary } from '#core/api/crm.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { PlotSize } from '#widgets/charts/ChartFrame.tsx'
import { ChartTooltip } from '#widgets/charts/ChartTooltip.tsx'
import { chartColors, toneColors } from '#widgets/charts/colours.ts'
import {
  BAND_CURSOR,
  CATEGORY_AXIS,
  COLUMN_CORNERS,
  GRID,
  PLOT_MARGIN,
  TOOLTIP,
  VALUE_AXIS,
} from '#widgets/charts/furniture.ts'

/** The screen speaks only Spanish, so "M" and "k" do too, whatever the company's region. */
const COMPACT = new Intl.NumberFormat('es-AR', { notation: 'compact', maximumFractionDigits: 1 })
/** Paler than the accent itself, which in a green theme cannot be told from the weighted bar beside it. */
const TOTAL_COLOUR = `color-mix(in srgb, ${chartColors.accent} 45%, ${chartColors.surface})`
const BAR = { maxBarSize: 32, radius: COLUMN_CORNERS, isAnimationActive: false }

export function FunnelPlot({ stages, currency, ...size }: PlotSize & { stages: CrmStageSummary[]; currency: string }) {
  const rows = stages.map(({ label, totalCents, weightedCents }) => ({
    label,
    Total: Math.round(totalCents / 100),
    Ponderado: Math.round(weightedCents / 100),
  }))
  const tick = { ...CATEGORY_AXIS.tick, fontSize: size.width < 400 ? 9 : 11 }
  return (
    <BarChart aria-label="Monto total y ponderado de cada etapa" {...size} data={rows} margin={PLOT_MARGIN}>
      <CartesianGrid {...GRID} />
      <XAxis {...CATEGORY_AXIS} dataKey="label" interval={0} tick={tick} />
      <YAxis {...VALUE_AXIS} tickFormatter={(value: number) => COMPACT.format(value)} />
      <Tooltip
        {...TOOLTIP}
        cursor={BAND_CURSOR}
        content={<ChartTooltip fmt={(value) => formatMoney(value, currency)} />}
      />
      <Bar {...BAR} dataKey="Total" fill={TOTAL_COLOUR} />
      <Bar {...BAR} dataKey="Ponderado" fill={toneColors.green} />
    </BarChart>
  )
}
