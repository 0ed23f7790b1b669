import { joinWithDots } from '#base/text.ts'
import type { ControlAuditEntry } from '#core/api/periodCloseRecords.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'

const MAX_ENTRIES = 8

export function AuditTrail({ entries }: { entries: ControlAuditEntry[] }) {
  const t = useReconciliationTexts()
  if (!entries.length) return null
  return (
    <TitledCard title={t.pair('Auditoría de control y cierre', 'Control & close audit trail')}>
      <ul className="divide-y divide-line px-4.5 pb-2 text-compact">
        {entries.slice(0, MAX_ENTRIES).map(({ id, accion, actor, createdAt }) => (
          <li key={id} className="flex flex-wrap justify-between gap-x-4 py-2">
            <span className="wrap-anywhere">{joinWithDots(accion?.replaceAll('_', ' '), actor)}</span>
            <span className="figures text-caption text-muted">{formatDateTime(createdAt)}</span>
          </li>
        ))}
      </ul>
    </TitledCard>
  )
}
