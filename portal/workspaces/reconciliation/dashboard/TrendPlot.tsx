/*
 * Draws a column chart with one bar per month, whose height is the matched percentage of that
 * month and whose color follows from it. `TrendPlot` first turns the points into rows and keeps
 * the source point in each row, so that the tooltip can later read the full progress behind the
 * hovered bar. The remaining props go to `ColumnsPlot` unchanged.
 */
import { Bar, ReferenceLine } from 'recharts'
import { joinWithDots } from '#base/text.ts'
import type { PlotSize } from '#widgets/charts/ChartFrame.tsx'
import { TooltipBox } from '#widgets/charts/ChartTooltip.tsx'
import { ColumnsPlot } from '#widgets/charts/ColumnsPlot.tsx'
import { COLUMN_PROPS } from '#widgets/charts/chartDefaults.ts'
import { fixedAccent, toneColors } from '#widgets/charts/colors.ts'
import type { Progress } from '../totals.ts'
import type { DashboardLabels } from './dashboardLabels.ts'
import { trendBarTone } from './progress.ts'

const COLORS = { ok: toneColors.green, accent: fixedAccent, warn: toneColors.amber, bad: toneColors.red }

type Point = { month: string; progress: Progress }

function tooltipLines(progress: Progress, labels: DashboardLabels) {
  const { t, count, sides } = labels
  const { total, cruzados, confirmados, propuestos, pctCruzado } = progress
  // A pending count of 0 selects the shorter sentence, so a side with no movements and none
  // pending also reads as fully matched. With 3 pending of 20, the line reads "3 unmatched (of
  // 20)" after the name of the side.
  const sideLine = (side: string, pending: number, all: number) =>
    pending
      ? t.pair('{side}: {n} sin cruzar (de {total})', '{side}: {n} unmatched (of {total})', {
          side,
          n: count(pending),
          total: count(all),
        })
      : t.pair('{side}: al día', '{side}: all matched', { side })
  // The line with confirmed and proposed matches appears only while there are proposals; otherwise
  // the tooltip has three lines.
  return [
    t.pair('{pct}% cruzado ({n} de {total})', '{pct}% matched ({n} of {total})', {
      pct: pctCruzado ?? 0,
      n: count(cruzados),
      total: count(total),
    }),
    ...(propuestos ? [joinWithDots(labels.confirmed(confirmados), labels.toConfirm(propuestos))] : []),
    sideLine(sides.a, progress.pendA, progress.totalA),
    sideLine(sides.b, progress.pendB, progress.totalB),
  ]
}

export function TrendPlot({
  title,
  points,
  labels,
  ...size
}: PlotSize & { title: string; points: Point[]; labels: DashboardLabels }) {
  const rows = points.map((point) => {
    // A null percentage counts as 0, so the month keeps its place on the axis with a bar of no
    // height. A share of 80 gets the `accent` color, 30 gets `bad`.
    const share = point.progress.pctCruzado ?? 0
    return {
      point,
      share,
      label: labels.shortMonth(point.month),
      fill: COLORS[trendBarTone(share)],
    }
  })
  return (
    <ColumnsPlot
      {...size}
      title={title}
      rows={rows}
      valueAxis={{ domain: [0, 100], unit: '%' }}
      tooltip={({ active, payload }) => {
        const point: Point | undefined = active ? payload[0]?.payload.point : undefined
        return (
          point && (
            <TooltipBox title={labels.longMonth(point.month)}>
              {tooltipLines(point.progress, labels).map((line) => (
                <p key={line} className="tabular-nums">
                  {line}
                </p>
              ))}
            </TooltipBox>
          )
        )
      }}
    >
      <ReferenceLine y={100} stroke="var(--color-ok)" strokeOpacity={0.45} strokeDasharray="4 4" />
      <Bar {...COLUMN_PROPS} dataKey="share" maxBarSize={42} />
    </ColumnsPlot>
  )
}
