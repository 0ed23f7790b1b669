import { useQuery } from '@tanstack/react-query'
import { ActionButton } from '#core/ui/Button.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { MemoryIcon, SparklesIcon } from '#locale/brivokUiIcons.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { reconcilersQuery } from '../queries.ts'
import { useReconcileTexts } from '../texts.ts'
import { ReconcilerCard } from './ReconcilerCard.tsx'

const STEPS = ['rec.engine_1', 'rec.engine_2', 'rec.engine_3'] as const

export function ReconcilersList({ onCreateRule }: { onCreateRule: () => void }) {
  const t = useReconcileTexts()
  const reconcilers = useQuery(reconcilersQuery)
  const title = (
    <span className="flex items-center gap-2">
      <MemoryIcon className="size-4.5 text-muted" />
      {t('rec.sec_rules')}
    </span>
  )
  return (
    <TitledCard title={title}>
      <div className="-mt-2 grid grid-cols-1 gap-4 px-4.5 pb-4.5">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <p className="text-muted text-note">{t('rec.sec_rules_sub')}</p>
          <ActionButton onClick={onCreateRule} className="print:hidden">
            <SparklesIcon />
            {t('rec.create_rule')}
          </ActionButton>
        </div>
        <ol className="grid @2xl:grid-cols-3 gap-3">
          {STEPS.map((step, index) => (
            <li key={step} className="flex gap-2.5 rounded-control bg-soft p-3 text-compact">
              <span className="figures grid size-5 shrink-0 place-items-center rounded-full bg-accent text-accent-foreground text-pill">
                {index + 1}
              </span>
              {t(step)}
            </li>
          ))}
        </ol>
        <ScreenState
          query={reconcilers}
          loading={<TableSkeleton label={t('rec.loading_rules')} rows={5} cols={5} compact />}
          retryLabel={t('c.reintentar')}
          empty={t('rec.no_rules')}
          isEmpty={({ conciliadores }) => !conciliadores.length}
          className="rounded-card border border-dashed"
        >
          {({ conciliadores, lectores }) => (
            <div className="grid grid-cols-[repeat(auto-fit,minmax(min(260px,100%),1fr))] gap-3">
              {conciliadores.map((rule) => (
                <ReconcilerCard key={rule.id} rule={rule} lectores={lectores} />
              ))}
            </div>
          )}
        </ScreenState>
      </div>
    </TitledCard>
  )
}
