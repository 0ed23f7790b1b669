import type { DashboardRun } from '#core/api/bankAccountingRecords.ts'
import type { Progress } from '../totals.ts'
import { formatWholePercent } from '../useReconciliationTexts.ts'
import type { DashboardLabels, DashboardPartProps } from './dashboardLabels.ts'
import { monthProgress, progressTone } from './progress.ts'

const TONES = {
  neutral: 'text-muted',
  ok: 'bg-ok-soft text-ok',
  accent: 'bg-fixed-accent-soft text-fixed-accent',
  warn: 'bg-warn-soft text-warn',
  bad: 'bg-bad-soft text-bad',
}

export function CellFigures({
  progress,
  labels: { t, count, sides },
}: {
  progress: Progress
  labels: DashboardLabels
}) {
  const { propuestos, pendientes, pendA, pendB } = progress
  const lines = [
    !propuestos && !pendientes && t.pair('Al día ✓', 'All matched ✓'),
    propuestos && t.pair('Por confirmar: {n}', 'To confirm: {n}', { n: count(propuestos) }),
    pendientes && `${sides.a}: ${count(pendA)}\n${sides.b}: ${count(pendB)}`,
  ]
  return (
    <>
      <b className="block font-bold text-compact">{formatWholePercent(progress.pctCruzado)}</b>
      <span className="block whitespace-pre-line font-medium text-pill">{lines.filter(Boolean).join('\n')}</span>
    </>
  )
}

export function MatrixCell({ run, month, labels, onOpen }: DashboardPartProps & { run: DashboardRun; month: string }) {
  const { t } = labels
  const progress = monthProgress(run, month)
  if (!progress) {
    return (
      <span role="img" aria-label={t.pair('Sin datos', 'No data')} className="text-muted">
        ·
      </span>
    )
  }
  const { pct: _, pctCruzado, ...counts } = progress
  const values = {
    ...counts,
    ...labels.sides,
    name: run.nombre,
    month: labels.longMonth(month),
    pctCruzado: pctCruzado ?? 0,
  }
  return (
    <button
      type="button"
      title={t.pair(
        '{name} · {month}: {pctCruzado}% cruzado ({confirmados} confirmados, {propuestos} por confirmar). Sin cruzar: {pendA} en {a} (de {totalA}) · {pendB} en {b} (de {totalB}).',
        '{name} · {month}: {pctCruzado}% matched ({confirmados} confirmed, {propuestos} to confirm). Unmatched: {pendA} in {a} (of {totalA}) · {pendB} in {b} (of {totalB}).',
        values,
      )}
      aria-label={t.pair(
        '{name}, {month}: {pctCruzado}% cruzado, {propuestos} por confirmar, {pendA} sin cruzar en {a}, {pendB} sin cruzar en {b}',
        '{name}, {month}: {pctCruzado}% matched, {propuestos} to confirm, {pendA} unmatched in {a}, {pendB} unmatched in {b}',
        values,
      )}
      onClick={() => onOpen(run.corrida)}
      className={`block size-full min-h-11 rounded-compact p-1 -outline-offset-2 ring-current/40 ring-inset hover:ring-1 ${TONES[progressTone(progress)]}`}
    >
      <CellFigures progress={progress} labels={labels} />
    </button>
  )
}
