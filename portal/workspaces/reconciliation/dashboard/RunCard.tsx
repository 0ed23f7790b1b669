import { memo, useId } from 'react'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { ProgressIcon } from '../ProgressIcon.tsx'
import { isFinished, type Progress } from '../totals.ts'
import { formatWholePercent } from '../useReconciliationTexts.ts'
import type { DashboardLabels, DashboardPartProps } from './dashboardLabels.ts'
import { progressTone, type RunStatus } from './progress.ts'

/**
 * Skips rendering the card while it is far from the visible area. The padding keeps the card's shadow from being cut
 * off.
 */
const RENDERED_WHEN_NEAR = '-m-2 p-2 [contain-intrinsic-block-size:auto_15rem] [content-visibility:auto]'

export const MatchedPercentPill = ({ progress }: { progress: Progress }) => (
  <Pill tone={progressTone(progress)} className="figures">
    {formatWholePercent(progress.pctCruzado)}
  </Pill>
)

function SideCountsBox({
  name,
  pending,
  total,
  labels: { t, count },
}: {
  name: string
  pending: number
  total: number
  labels: DashboardLabels
}) {
  return (
    <div className="min-w-0 rounded-control bg-soft px-3 py-2">
      <p className="truncate text-caption text-muted">{name}</p>
      <p className={`font-semibold ${pending ? '' : 'text-ok'}`}>
        {pending ? t.pair('{n} sin cruzar', '{n} unmatched', { n: count(pending) }) : t.pair('Al día', 'All matched')}
      </p>
      <p className="text-caption text-muted">{t.pair('de {n} mov.', 'of {n} items', { n: count(total) })}</p>
    </div>
  )
}

function MonthFigures({ status: { run, progress }, labels }: { status: RunStatus; labels: DashboardLabels }) {
  const { t, count, sides } = labels
  const { pct, pctCruzado, propuestos } = progress
  if (pct === null || pctCruzado === null) {
    return (
      <p className="my-auto text-compact text-muted">
        {t.pair(
          'Todavía no hay movimientos en esta cuenta para mostrar.',
          'No transactions available for this account yet.',
        )}
      </p>
    )
  }
  return (
    <>
      <ProgressBar
        label={run.nombre}
        done={pct}
        waiting={pctCruzado - pct}
        tone={isFinished(progress) ? 'ok' : 'accent'}
      />
      {propuestos > 0 && (
        <p className="-mt-1 text-caption text-warn">
          {t.pair(
            '{n} {n|movimiento ya cruzado|movimientos ya cruzados} por confirmar',
            '{n} matched {n|item|items} waiting for confirmation',
            {
              n: count(propuestos),
            },
          )}
        </p>
      )}
      <div className="mt-auto grid grid-cols-2 gap-2 tabular-nums">
        <SideCountsBox name={sides.a} pending={progress.pendA} total={progress.totalA} labels={labels} />
        <SideCountsBox name={sides.b} pending={progress.pendB} total={progress.totalB} labels={labels} />
      </div>
    </>
  )
}

type Props = DashboardPartProps & {
  status: RunStatus
  /** Whether this run has the most work left. Its button is then the most prominent one of the screen. */
  urgent: boolean
}

export const RunCard = memo(function RunCard({ status, urgent, labels, onOpen }: Props) {
  const { run, month, progress } = status
  const { t } = labels
  const nameId = useId()
  const done = isFinished(progress)
  const next = progress.propuestos
    ? t.pair('Confirmar cruces', 'Confirm matches')
    : t.pair('Revisar cuenta', 'Review account')
  return (
    <li className={`grid grid-cols-1 ${RENDERED_WHEN_NEAR}`}>
      <Card className="flex flex-col gap-3 p-4">
        <div className="flex items-center gap-2.5">
          <ProgressIcon tipo={labels.tipo} done={done} />
          <div className="min-w-0 flex-1">
            <h3
              id={nameId}
              title={run.nombre}
              className="wrap-anywhere line-clamp-2 text-balance font-semibold text-card"
            >
              {run.nombre}
            </h3>
            <p className="text-muted text-note">{month ? labels.longMonth(month) : labels.noMovements}</p>
          </div>
          <MatchedPercentPill progress={progress} />
        </div>
        <MonthFigures status={status} labels={labels} />
        <div className="flex items-center justify-between gap-2">
          {run.revision?.length ? (
            <Pill tone="warn">{t.pair('Revisar datos', 'Review data')}</Pill>
          ) : (
            <span className="text-caption text-muted tabular-nums">
              {progress.total > 0 && labels.matchedOfTotal(progress)}
            </span>
          )}
          <ActionButton
            type="button"
            variant={urgent ? 'dark' : done ? 'ghost' : 'outline'}
            aria-describedby={nameId}
            onClick={() => onOpen(run.corrida)}
            className="print:hidden"
          >
            {done ? t.pair('Ver detalle', 'View details') : next}
          </ActionButton>
        </div>
      </Card>
    </li>
  )
})
