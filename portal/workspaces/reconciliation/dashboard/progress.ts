import { createSearchMatcher } from '#base/text.ts'
import type { DashboardRun, MonthCounts, Side, SideCounts } from '#core/api/bankAccountingRecords.ts'
import type { PillTone } from '#core/ui/Pill.tsx'
import { addMonths } from '#locale/calendar.ts'
import { type Progress, sideProgress } from '../totals.ts'

const countsOfMonth = (run: DashboardRun, month?: string) => run.mensual.find(({ mes }) => mes === month)

export function monthProgress(run: DashboardRun, month?: string): Progress | null {
  const counts = countsOfMonth(run, month)
  return counts ? sideProgress(counts.banco, counts.contabilidad) : null
}

function sumSideCounts(months: MonthCounts[], side: Side): SideCounts {
  const sum = (count: keyof SideCounts) => months.reduce((all, month) => all + month[side][count], 0)
  return {
    total: sum('total'),
    confirmados: sum('confirmados'),
    propuestos: sum('propuestos'),
    pendientes: sum('pendientes'),
  }
}

/**
 * Returns the progress of several runs together in one month. Percentages are calculated from the sums of their counts,
 * not averaged.
 */
export function combinedProgress(runs: DashboardRun[], month?: string): Progress {
  const months = runs.flatMap((run) => countsOfMonth(run, month) ?? [])
  return sideProgress(sumSideCounts(months, 'banco'), sumSideCounts(months, 'contabilidad'))
}

/** Returns the last month for which any run has data. The dashboard calls it the active month. */
export const latestMonthWithData = (runs: DashboardRun[]) =>
  runs
    .flatMap(({ mensual }) => mensual.map(({ mes }) => mes))
    .sort()
    .at(-1)

/** Returns the last `count` months up to `end`, oldest first. */
export const monthWindow = (end: string, count: number) =>
  Array.from({ length: count }, (_, index) => addMonths(end, index + 1 - count))

/** A run with its progress in the active month or, if it has no data for that month, in its own last month. */
export type RunStatus = { run: DashboardRun; month?: string; progress: Progress }

export function statusOfRun(run: DashboardRun, activeMonth?: string): RunStatus {
  const month = (countsOfMonth(run, activeMonth) ?? run.mensual.at(-1))?.mes
  return { run, month, progress: combinedProgress([run], month) }
}

/** Returns how many movements still need a match or a confirmation. */
export const countOpenMovements = ({ progress }: RunStatus) => progress.pendientes + progress.propuestos

export const sortByPriority = (statuses: RunStatus[]) =>
  statuses.toSorted(
    (a, b) =>
      countOpenMovements(b) - countOpenMovements(a) || (a.progress.pctCruzado ?? 0) - (b.progress.pctCruzado ?? 0),
  )

/** With `onlyPending`, returns only runs that have open movements in the month that their card shows. */
export function filterRuns(statuses: RunStatus[], search: string, onlyPending: boolean, activeMonth?: string) {
  const matchesSearch = createSearchMatcher(search)
  return statuses.filter(
    (status) =>
      matchesSearch(status.run.nombre, status.run.origen_banco) &&
      (!onlyPending || !activeMonth || countOpenMovements(status) > 0),
  )
}

/** Returns the color of a month's progress. It is green only if all matches are confirmed, not only found. */
export function progressTone({
  pct,
  propuestos,
  pctCruzado,
}: Pick<Progress, 'pct' | 'propuestos' | 'pctCruzado'>): PillTone {
  if (pct === null && pctCruzado === null) return 'neutral'
  if ((pct ?? 0) >= 100) return 'ok'
  if ((pctCruzado ?? 0) < 50) return 'bad'
  return propuestos > 0 ? 'accent' : 'warn'
}

/** Returns the color of a bar in the trend. Its thresholds intentionally differ from those of `progressTone`. */
export function trendBarTone(percent: number) {
  if (percent >= 100) return 'ok'
  if (percent >= 75) return 'accent'
  return percent >= 40 ? 'warn' : 'bad'
}
