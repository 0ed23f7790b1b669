import { joinWithDots } from '#base/text.ts'
import type { CloseSummary } from '#core/api/closeRecords.ts'
import { Panel } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { AlertsIcon, CheckCircleIcon } from '#locale/brivokUiIcons.ts'
import { monthEndTexts } from '#locale/texts/monthEnd.ts'
import { useTexts } from '#locale/translate.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { ClosingProgress } from '../ClosingProgress.tsx'
import type { SeverityFilter } from './CloseAreaCard.tsx'

const STATE_STYLES = {
  ready: { StateIcon: CheckCircleIcon, border: 'border-ok/35', badge: 'bg-ok-soft text-ok' },
  blocked: { StateIcon: AlertsIcon, border: 'border-bad/35', badge: 'bg-bad-soft text-bad' },
  to_review: { StateIcon: AlertsIcon, border: 'border-warn/35', badge: 'bg-warn-soft text-warn' },
}

type Props = {
  summary: CloseSummary
  percent: number
  filter: SeverityFilter
  onFilter: (filter: SeverityFilter) => void
}

export function ReadinessCard({ summary, percent, filter, onFilter }: Props) {
  const t = useTexts(monthEndTexts)
  const { alertas, atenciones, informativos } = summary
  const state = summary.listo_para_cerrar ? 'ready' : alertas > 0 ? 'blocked' : 'to_review'
  const { StateIcon, border, badge } = STATE_STYLES[state]
  return (
    <Panel className={classNames('grid grid-cols-1 gap-4 p-4.5', border)}>
      <div className="flex flex-wrap items-center gap-3">
        <span className={classNames('grid size-10 shrink-0 place-items-center rounded-full', badge)}>
          <StateIcon className="size-5" />
        </span>
        <div className="min-w-0 grow basis-52">
          <h2 className="font-bold text-reading">{t(`close.${state}`)}</h2>
          <p className="text-muted text-note">
            {joinWithDots(
              t('close.blocks', { n: alertas }),
              t('close.warnings', { n: atenciones }),
              informativos > 0 && t('close.notices', { n: informativos }),
            )}
          </p>
        </div>
        <div className="min-w-0 print:hidden">
          <FilterChips
            label={t('close.severities')}
            value={filter}
            onChange={onFilter}
            chips={[
              { value: 'todos', label: t('close.all') },
              { value: 'alerta', label: `${t('close.critical')} (${alertas})` },
              { value: 'atencion', label: `${t('close.attention')} (${atenciones})` },
            ]}
          />
        </div>
      </div>
      <ClosingProgress label={t('close.progress')} percent={percent} />
    </Panel>
  )
}
