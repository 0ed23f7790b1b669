import { memo, useDeferredValue, useMemo, useState } from 'react'
import type { DashboardRun } from '#core/api/bankAccountingRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { Switch } from '#kit/fields/Switch.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { ViewSwitch } from '../../shared/analytics/controls/Switches.tsx'
import type { DashboardPartProps } from './dashboardLabels.ts'
import { ALL_RUNS, MonthlyTrend } from './MonthlyTrend.tsx'
import { MonthMatrix } from './MonthMatrix.tsx'
import { MonthTiles } from './MonthTiles.tsx'
import { PriorityList } from './PriorityList.tsx'
import {
  countOpenMovements,
  filterRuns,
  latestMonthWithData,
  monthWindow,
  type RunStatus,
  sortByPriority,
  statusOfRun,
} from './progress.ts'
import { RunCard } from './RunCard.tsx'

const MONTH_COUNTS = ['3', '6', '9', '12'].map((value) => ({ value, label: `${value}m` }))

type ListProps = DashboardPartProps & {
  runs: DashboardRun[]
  visible: RunStatus[]
  months: string[]
  asMatrix: boolean
  trendRun: string
  onTrendRun: (run: string) => void
}

const RunLists = memo(function RunLists({
  runs,
  visible,
  months,
  asMatrix,
  trendRun,
  onTrendRun,
  ...sharedProps
}: ListProps) {
  const { t } = sharedProps.labels
  const ranked = sortByPriority(visible)
  const visibleRuns = visible.map(({ run }) => run)
  if (!visible.length) {
    return (
      <Card>
        <EmptyState>
          {t.pair('No hay cuentas que coincidan con ese filtro.', 'No accounts match that filter.')}
        </EmptyState>
      </Card>
    )
  }
  if (!asMatrix) {
    return (
      <ul className="grid @xl:grid-cols-2 @5xl:grid-cols-3 grid-cols-1 gap-4">
        {visible.map((status) => (
          <RunCard
            key={status.run.corrida}
            {...sharedProps}
            status={status}
            urgent={status === ranked[0] && countOpenMovements(status) > 0}
          />
        ))}
      </ul>
    )
  }
  return (
    <>
      <MonthMatrix {...sharedProps} runs={visibleRuns} months={months} />
      <div className="grid @4xl:grid-cols-2 grid-cols-1 gap-4">
        <PriorityList {...sharedProps} ranked={ranked} activeMonth={months.at(-1)} />
        <MonthlyTrend
          labels={sharedProps.labels}
          runs={runs}
          shown={visibleRuns}
          months={months}
          chosen={trendRun}
          onChoose={onTrendRun}
        />
      </div>
    </>
  )
})

/**
 * Shows the tiles, the toolbar and the runs. While another view is open, this component renders nothing, but keeps the
 * search and the filters.
 */
export function RunsOverview({
  runs,
  view,
  labels,
  onOpen,
}: DashboardPartProps & { runs: DashboardRun[]; view: string }) {
  const { t, texts } = labels
  const [typed, setTyped] = useState('')
  const [onlyPending, setOnlyPending] = useState(false)
  const [span, setSpan] = useState('6')
  const [trendRun, setTrendRun] = useState(ALL_RUNS)
  // Show the typed letter first and filter the runs afterwards.
  const search = useDeferredValue(typed)
  const active = useMemo(() => latestMonthWithData(runs), [runs])
  const statuses = useMemo(() => runs.map((run) => statusOfRun(run, active)), [runs, active])
  const visible = useMemo(
    () => filterRuns(statuses, search, onlyPending, active),
    [statuses, search, onlyPending, active],
  )
  const months = useMemo(() => (active ? monthWindow(active, Number(span)) : []), [active, span])
  if (view !== 'tarjetas' && view !== 'matriz') return null
  return (
    <>
      <MonthTiles runs={runs} month={active} labels={labels} />
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2 print:hidden">
        <SearchBox label={texts.searchPlaceholder} value={typed} onChange={setTyped} className="@xl:w-72" />
        <Switch
          label={t.pair('Solo con pendientes', 'Only with pending')}
          checked={onlyPending}
          onChange={setOnlyPending}
          className="mr-auto text-compact"
        />
        {view === 'matriz' && (
          <ViewSwitch
            label={t.pair('Meses a mostrar', 'Months to show')}
            views={MONTH_COUNTS}
            value={span}
            onChange={setSpan}
          />
        )}
      </div>
      <RunLists
        runs={runs}
        visible={visible}
        months={months}
        labels={labels}
        onOpen={onOpen}
        asMatrix={view === 'matriz'}
        trendRun={trendRun}
        onTrendRun={setTrendRun}
      />
    </>
  )
}
