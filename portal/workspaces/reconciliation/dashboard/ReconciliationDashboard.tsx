import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import type { DashboardRun, ReconciliationType } from '#core/api/bankAccountingRecords.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { ScreenState, STANDALONE_CARD_IF_FLAT } from '#kit/loading/ScreenState.tsx'
import { type ViewTab, ViewTabs } from '#kit/page/ViewTabs.tsx'
import { CARD_SHADOWS_IF_FLAT } from '../../shared/analytics/Workspace.tsx'
import { FeeSlaAudit } from '../fees/FeeSlaAudit.tsx'
import type { FeeContractActions } from '../fees/useFeeContractActions.ts'
import { NextStepPrompt } from '../NextStepPrompt.tsx'
import { dashboardQuery } from '../queries.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { type DashboardPartProps, dashboardLabels } from './dashboardLabels.ts'
import { RunsOverview } from './RunsOverview.tsx'

type View = 'tarjetas' | 'matriz' | 'fee_sla'

type ViewsProps = DashboardPartProps & { runs: DashboardRun[]; contracts: FeeContractActions }

function DashboardViews({ runs, labels, contracts, onOpen }: ViewsProps) {
  const { t, texts } = labels
  const [chosen, setView] = useState<View>('tarjetas')
  const view = chosen === 'matriz' && !runs.length ? 'tarjetas' : chosen
  const runTabs: ViewTab<View>[] = runs.length
    ? [
        { value: 'tarjetas', label: t.pair('Simple', 'Simple') },
        { value: 'matriz', label: t.pair('Matriz y gráficos', 'Matrix & charts') },
      ]
    : [{ value: 'tarjetas', label: t.pair('Conciliaciones', 'Reconciliations') }]
  return (
    <div className={`@container grid grid-cols-1 gap-4 ${CARD_SHADOWS_IF_FLAT}`}>
      <header className="flex flex-wrap items-end justify-between gap-x-6 gap-y-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="text-heading">{texts.dashboardTitle}</h2>
          <p className="text-muted text-note">{texts.dashboardSubtitle}</p>
        </div>
        <div className="min-w-0 print:hidden">
          <ViewTabs
            label={t.pair('Modo de vista', 'View mode')}
            items={[...runTabs, { value: 'fee_sla', label: t.pair('Comisiones y plazos', 'Fees & SLA') }]}
            value={view}
            onChange={setView}
            overflow="scroll"
          />
        </div>
      </header>
      {view === 'fee_sla' && <FeeSlaAudit contracts={contracts} />}
      {runs.length > 0 && <RunsOverview runs={runs} view={view} labels={labels} onOpen={onOpen} />}
      {view !== 'fee_sla' && !runs.length && (
        <NextStepPrompt
          title={texts.emptyTitle}
          hint={texts.emptyHint}
          action={t.pair('Preparar una conciliación', 'Set up a reconciliation')}
          onClick={() => onOpen('')}
        />
      )}
    </div>
  )
}

type Props = {
  tipo: ReconciliationType
  contracts: FeeContractActions
  /** Opens a run. If the id is empty, the server chooses one. */
  onOpen: (run: string) => void
}

export function ReconciliationDashboard({ tipo, ...props }: Props) {
  const t = useReconciliationTexts()
  const labels = useMemo(() => dashboardLabels(tipo, t), [tipo, t])
  return (
    <ScreenState
      query={useQuery(dashboardQuery(tipo))}
      loading={<PageSkeleton variant="workspace" />}
      className={STANDALONE_CARD_IF_FLAT}
    >
      {(runs) => <DashboardViews runs={runs} labels={labels} {...props} />}
    </ScreenState>
  )
}
