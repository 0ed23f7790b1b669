import { Bar, CartesianGrid, ComposedChart, Line, ReferenceLine, Tooltip, XAxis, YAxis } from 'recharts'
import type { TreasuryProjectionData } from '#core/api/treasuryRecords.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { useTexts } from '#locale/translate.ts'
import type { PlotSize } from '../charts/ChartFrame.tsx'
import { ChartTooltip } from '../charts/ChartTooltip.tsx'
import {
  BAND_CURSOR,
  CATEGORY_AXIS,
  countLabelsToSkip,
  GRID,
  PLOT_MARGIN,
  TOOLTIP,
  VALUE_AXIS,
  ZERO_LINE,
} from '../charts/chartDefaults.ts'
import { chartColors, fixedAccent, toneColors } from '../charts/colors.ts'
import { formatBucketDates, formatPesos, hasBalance } from './projectionRules.ts'

/**
 * The corner radii of a column. The first two apply to its outer end: the top of a column above zero, or the bottom of
 * a column below zero.
 */
const ROUNDED_OUTER_END: [number, number, number, number] = [3, 3, 0, 0]
const COLUMN = { stackId: 'flow', maxBarSize: 28, radius: ROUNDED_OUTER_END, isAnimationActive: false }

export function ProjectionPlot({ caja, width, height }: PlotSize & { caja: TreasuryProjectionData }) {
  const t = useTexts(financeTexts)
  const rows = caja.tramos.map((bucket) => ({
    label: formatBucketDates(caja, bucket).replaceAll(' ', ''),
    entradas: bucket.entradas,
    salidas: -bucket.salidas,
    saldo: bucket.saldo,
  }))
  const interval = countLabelsToSkip(
    rows.map(({ label }) => label),
    width - VALUE_AXIS.width,
  )
  return (
    <ComposedChart
      aria-label={t('cash.tab_flow')}
      width={width}
      height={height}
      data={rows}
      margin={PLOT_MARGIN}
      stackOffset="sign"
      barCategoryGap="10%"
    >
      <CartesianGrid {...GRID} />
      <XAxis {...CATEGORY_AXIS} dataKey="label" interval={interval} />
      <YAxis {...VALUE_AXIS} />
      <ReferenceLine {...ZERO_LINE} stroke={chartColors.muted} />
      <Tooltip
        {...TOOLTIP}
        cursor={BAND_CURSOR}
        content={({ payload, ...shown }) => (
          <ChartTooltip
            active={shown.active}
            label={shown.label}
            payload={payload.map((entry) =>
              entry.dataKey === 'salidas' ? { ...entry, value: -Number(entry.value) } : entry,
            )}
            fmt={formatPesos}
          />
        )}
      />
      <Bar {...COLUMN} dataKey="entradas" name={t('f.in')} fill={toneColors.green} />
      <Bar {...COLUMN} dataKey="salidas" name={t('f.out')} fill={toneColors.red} />
      {hasBalance(caja) && (
        <Line
          dataKey="saldo"
          name={t('f.balance')}
          stroke={fixedAccent}
          strokeWidth={2.2}
          dot={false}
          isAnimationActive={false}
        />
      )}
    </ComposedChart>
  )
}
