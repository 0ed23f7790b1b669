import { Bar, BarChart, CartesianGrid, ReferenceLine, Tooltip, XAxis, YAxis } from 'recharts'
import { capitalize, joinFacts } from '#base/text.ts'
import type { PlotSize } from '#widgets/charts/ChartFrame.tsx'
import { TooltipBox } from '#widgets/charts/ChartTooltip.tsx'
import {
  BAND_CURSOR,
  CATEGORY_AXIS,
  COLUMN_CORNERS,
  GRID,
  labelInterval,
  PLOT_MARGIN,
  TOOLTIP,
  VALUE_AXIS,
} from '#widgets/charts/furniture.ts'
import type { Progress } from '../totals.ts'
import type { Words } from './dashboardWords.ts'
import { trendBarTone } from './progress.ts'

type Point = { month: string; progress: Progress }

function linesOf(progress: Progress, words: Words) {
  const { t, count, sides } = words
  const { total, cruzados, confirmados, propuestos, pctCruzado } = progress
  if (pctCruzado === null) return [words.noMovements]
  const ofSide = (side: string, pending: number, all: number) =>
    pending
      ? t.pair('{side}: {n} sin cruzar (de {total})', '{side}: {n} unmatched (of {total})', {
          side,
          n: count(pending),
          total: count(all),
        })
      : t.pair('{side}: al día', '{side}: all matched', { side })
  return [
    t.pair('{pct}% cruzado ({n} de {total})', '{pct}% matched ({n} of {total})', {
      pct: pctCruzado,
      n: count(cruzados),
      total: count(total),
    }),
    ...(propuestos ? [joinFacts(words.confirmed(confirmados), words.toConfirm(propuestos))] : []),
    ofSide(sides.a, progress.pendA, progress.totalA),
    ofSide(sides.b, progress.pendB, progress.totalB),
  ]
}

export function TrendPlot({
  title,
  points,
  words,
  width,
  height,
}: PlotSize & { title: string; points: Point[]; words: Words }) {
  const rows = points.map((point) => {
    const share = point.progress.pctCruzado ?? 0
    return {
      point,
      share,
      label: capitalize(words.shortMonth(point.month)),
      fill: `var(--color-${trendBarTone(share)})`,
    }
  })
  const interval = labelInterval(
    rows.map(({ label }) => label),
    width - VALUE_AXIS.width,
  )
  return (
    <BarChart aria-label={title} width={width} height={height} data={rows} margin={PLOT_MARGIN}>
      <CartesianGrid {...GRID} />
      <XAxis {...CATEGORY_AXIS} dataKey="label" interval={interval} />
      <YAxis {...VALUE_AXIS} domain={[0, 100]} unit="%" />
      <Tooltip
        {...TOOLTIP}
        cursor={BAND_CURSOR}
        content={({ active, payload }) => {
          const point: Point | undefined = active ? payload[0]?.payload.point : undefined
          return (
            point && (
              <TooltipBox title={capitalize(words.longMonth(point.month))}>
                {linesOf(point.progress, words).map((line) => (
                  <p key={line} className="tabular-nums">
                    {line}
                  </p>
                ))}
              </TooltipBox>
            )
          )
        }}
      />
      <ReferenceLine y={100} stroke="var(--color-ok)" strokeOpacity={0.45} strokeDasharray="4 4" />
      <Bar dataKey="share" maxBarSize={42} radius={COLUMN_CORNERS} isAnimationActive={false} />
    </BarChart>
  )
}
