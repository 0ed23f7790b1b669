import type { DashboardRun } from '#core/api/bankAccountingRecords.ts'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { ChartFrame } from '#widgets/charts/ChartFrame.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { DashboardLabels } from './dashboardLabels.ts'
import { combinedProgress } from './progress.ts'

const TrendPlot = lazyComponent(() => import('./TrendPlot.tsx'), 'TrendPlot')

export const ALL_RUNS = '__all__'

type Props = {
  /** All runs that the user can choose. The consolidated figures include only those in `shown`. */
  runs: DashboardRun[]
  shown: DashboardRun[]
  months: string[]
  labels: DashboardLabels
  chosen: string
  onChoose: (run: string) => void
}

export function MonthlyTrend({ runs, shown, months, labels, chosen, onChoose }: Props) {
  const { t, sides } = labels
  const run = runs.find(({ corrida }) => corrida === chosen)
  const points = months.map((month) => ({ month, progress: combinedProgress(run ? [run] : shown, month) }))
  const title = t.pair('Evolución mensual', 'Monthly trend')
  return (
    <TitledCard
      title={title}
      description={
        run
          ? t.pair('{name} · pasá el mouse para ver {a} y {b}', '{name} · hover to see {a} and {b}', {
              ...sides,
              name: run.nombre,
            })
          : t.pair(
              'Porcentaje cruzado por mes; pasá el mouse para ver {a} y {b}',
              'Monthly matched %; hover to see {a} and {b}',
              sides,
            )
      }
      action={
        <Select
          aria-label={t.pair('Cuenta del historial', 'History account')}
          value={run?.corrida ?? ALL_RUNS}
          onChange={({ target }) => onChoose(target.value)}
          className="field h-8 w-46 rounded-compact text-compact"
        >
          <option value={ALL_RUNS}>{t.pair('Todas (consolidado)', 'All (consolidated)')}</option>
          {renderOptions(runs.map(({ corrida, nombre }) => [corrida, nombre]))}
        </Select>
      }
    >
      <ChartFrame plot={TrendPlot} props={{ title, points, labels }} className="mx-4.5 my-auto h-60" />
    </TitledCard>
  )
}
