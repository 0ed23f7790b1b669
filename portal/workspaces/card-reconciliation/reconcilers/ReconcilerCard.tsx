import type { Reconciler, Reconcilers } from '#core/api/cardReconciliationRecords.ts'
import { CardTitle, Panel } from '#core/ui/Card.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { useReconcileTexts } from '../texts.ts'

function badgeToneAndText({ estado }: Reconciler) {
  if (estado === 'aprobado') return ['ok', 'rec.rule_auto'] as const
  return estado === 'pausado' ? (['bad', 'rec.rule_paused'] as const) : (['warn', 'rec.rule_pending'] as const)
}

export function ReconcilerCard({ rule, lectores }: { rule: Reconciler; lectores: Reconcilers['lectores'] }) {
  const t = useReconcileTexts()
  const [tone, badge] = badgeToneAndText(rule)
  const renderReader = (id: string) => <strong className="font-semibold text-ink">{lectores?.[id] ?? id}</strong>
  return (
    <Panel className="wrap-anywhere flex flex-col gap-2 p-4 text-compact text-muted">
      <div className="flex flex-wrap items-center justify-between gap-x-2 gap-y-1">
        <CardTitle className="whitespace-normal text-ink">{rule.nombre}</CardTitle>
        <Pill tone={tone}>{t(badge)}</Pill>
      </div>
      <p>
        {t('rec.rule_reads')} {renderReader(rule.lector_a)} {t('rec.rule_crosses')} {renderReader(rule.lector_b)}.
      </p>
      {rule.estado === 'pausado' && rule.ultimo_error && <p className="text-bad">{rule.ultimo_error}</p>}
      <p className="mt-auto text-caption">
        {rule.corridas} {t('rec.rule_runs', { n: rule.corridas })} · {rule.fallas} {t('rec.rule_failures')} ·{' '}
        {t('rec.rule_version')} {rule.version}
      </p>
    </Panel>
  )
}
