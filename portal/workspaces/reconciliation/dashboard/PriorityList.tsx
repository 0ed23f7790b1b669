import { memo } from 'react'
import { joinWithDots } from '#base/text.ts'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { isFinished, type Progress } from '../totals.ts'
import type { DashboardLabels, DashboardPartProps } from './dashboardLabels.ts'
import { type RunStatus, trendBarTone } from './progress.ts'
import { MatchedPercentPill } from './RunCard.tsx'

function remainingWorkText(progress: Progress, labels: DashboardLabels) {
  const { t, count, sides } = labels
  const { total, propuestos, pendientes, pendA, pendB } = progress
  if (!total) return labels.noMovements
  if (isFinished(progress)) return labels.allReconciled
  return joinWithDots(
    propuestos && labels.toConfirm(propuestos),
    pendientes &&
      t.pair('Sin cruzar: {pendA} {a} · {pendB} {b}', 'Unmatched: {pendA} {a} · {pendB} {b}', {
        ...sides,
        pendA: count(pendA),
        pendB: count(pendB),
      }),
  )
}

type Props = DashboardPartProps & { activeMonth?: string }

const PriorityRow = memo(function PriorityRow({ status, activeMonth, labels, onOpen }: Props & { status: RunStatus }) {
  const { run, month, progress } = status
  const share = progress.pctCruzado ?? 0
  return (
    <li className="[contain-intrinsic-block-size:auto_4.5rem] [content-visibility:auto]">
      <button
        type="button"
        onClick={() => onOpen(run.corrida)}
        className="grid w-full grid-cols-1 gap-1 rounded-control px-2.5 py-2 text-left -outline-offset-2 transition-colors hover:bg-soft"
      >
        <span className="flex items-center gap-1.5 text-compact">
          <span className="truncate font-semibold">{run.nombre}</span>
          <span className="mr-auto shrink-0 text-muted">
            {month && month !== activeMonth && `(${labels.shortMonth(month)})`}
          </span>
          <MatchedPercentPill progress={progress} />
        </span>
        <span className="flex flex-wrap justify-between gap-x-3 text-caption text-muted tabular-nums">
          <span className={isFinished(progress) ? 'text-ok' : undefined}>{remainingWorkText(progress, labels)}</span>
          {progress.total > 0 && <span>{labels.matchedOfTotal(progress)}</span>}
        </span>
        <span aria-hidden="true">
          <ProgressBar label={run.nombre} done={share} tone={trendBarTone(share)} className="h-1" />
        </span>
      </button>
    </li>
  )
})

export function PriorityList({ ranked, ...props }: Props & { ranked: RunStatus[] }) {
  const { activeMonth, labels } = props
  const { t } = labels
  return (
    <TitledCard
      title={t.pair('Prioridad del mes activo', 'Active month priority')}
      description={
        activeMonth &&
        t.pair(
          '{month} · las cuentas con más pendientes aparecen arriba; tocá una para revisarla',
          '{month} · accounts with the most pending items appear first; tap to review',
          { month: labels.longMonth(activeMonth) },
        )
      }
    >
      <ol className="max-h-72 overflow-y-auto px-2 pb-2 print:max-h-none">
        {ranked.map((status) => (
          <PriorityRow key={status.run.corrida} {...props} status={status} />
        ))}
      </ol>
    </TitledCard>
  )
}
