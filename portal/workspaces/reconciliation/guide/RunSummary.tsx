import type { ReconciliationRule } from '#core/api/bankAccountingRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { MatchesStep, SideStep } from './GuideSteps.tsx'
import { progressOfRun } from './progressOfRun.ts'
import { SummaryHead } from './SummaryHead.tsx'

function RuleResults({ rules }: { rules: ReconciliationRule[] }) {
  const t = useReconciliationTexts()
  return (
    <TitledCard title={t.pair('Cómo concilió Brivok automáticamente', 'How Brivok reconciled automatically')}>
      <ul className="divide-y divide-line px-4.5 pb-2">
        {rules.map(({ clave, titulo, detalle, confirmados, propuestos }) => (
          <li key={clave} className="flex flex-wrap items-center gap-x-2 gap-y-1 py-2">
            <div className="min-w-0 flex-1 basis-56">
              <p className="wrap-anywhere font-semibold text-compact">{titulo}</p>
              <p className="truncate text-caption text-muted">{detalle}</p>
            </div>
            <Pill tone="ok">{confirmados} ok</Pill>
            {propuestos > 0 && (
              <Pill tone="warn">{t.pair('{n} por confirmar', '{n} to confirm', { n: propuestos })}</Pill>
            )}
          </li>
        ))}
      </ul>
    </TitledCard>
  )
}

/** Shows the run's progress and the three steps that finish it. */
export function RunSummary({ workspace }: RunWorkspaceProps) {
  const progress = progressOfRun(workspace.data)
  const rules = workspace.data.desglose_reglas ?? []
  return (
    <>
      <SummaryHead workspace={workspace} progress={progress} />
      <ol className="grid @4xl:grid-cols-3 grid-cols-1 gap-3">
        <MatchesStep workspace={workspace} waiting={progress.openMatches} />
        <SideStep workspace={workspace} side="banco" waiting={progress.pendA} />
        <SideStep workspace={workspace} side="contabilidad" waiting={progress.pendB} />
      </ol>
      {rules.length > 0 && <RuleResults rules={rules} />}
    </>
  )
}
