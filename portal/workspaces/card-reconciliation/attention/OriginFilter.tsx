import { ActionButton } from '#core/ui/Button.tsx'
import { PrintOnly } from '#kit/page/PrintOnly.tsx'
import { SparklesIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Period } from '../periods.ts'
import { useReconcileTexts } from '../texts.ts'
import { useAskAssistant } from '../useAskAssistant.ts'
import type { OriginGroup } from './attentionLists.ts'

const MAX_GROUPS = 6

type Props = { groups: OriginGroup[]; period: Period; origin?: string; onChange: (origin?: string) => void }

export function OriginFilter({ groups, period, origin, onChange }: Props) {
  const t = useReconcileTexts()
  const ask = useAskAssistant()
  if (!groups.length) return null
  // Undefined if the chosen origin has no rows in the current period.
  const chosen = groups.find((group) => group.origin === origin)
  const days = { desde: formatDate(period.desde), hasta: formatDate(period.hasta) }
  return (
    <div className="flex flex-wrap items-center gap-2 border-t px-4.5 py-2.5">
      <span className="text-muted text-note print:hidden">{t('rec.by_origin')}:</span>
      <PrintOnly text={chosen?.origin ?? ''} />
      {origin && (
        <ActionButton size="sm" variant="ghost" onClick={() => onChange(undefined)}>
          {t('rec.all_origins')}
        </ActionButton>
      )}
      {groups.slice(0, MAX_GROUPS).map((group) => (
        <ActionButton
          key={group.origin}
          size="sm"
          variant={group === chosen ? 'secondary' : 'outline'}
          aria-pressed={group === chosen}
          onClick={() => onChange(group === chosen ? undefined : group.origin)}
          className="max-w-full gap-1"
        >
          <span className="truncate">{group.origin}</span>{' '}
          <span className="figures">{`· ${group.count} · ${formatCents(group.cents)}`}</span>
        </ActionButton>
      ))}
      {chosen && (
        <ActionButton
          size="sm"
          variant="ghost"
          onClick={() => ask(t('rec.ask_origin', { ...chosen, ...days }))}
          className="max-w-full text-accent sm:ml-auto print:hidden"
        >
          <SparklesIcon />
          <span className="truncate">{t('rec.resolve_origin', chosen)}</span>
        </ActionButton>
      )}
    </div>
  )
}
