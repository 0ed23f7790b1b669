import { joinWithDots } from '#base/text.ts'
import type { CustomerHistoryEntry } from '#core/api/invoicing/customerRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatDateTime } from '#locale/formatDates.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'

export const CustomerHistory = ({ history }: { history: CustomerHistoryEntry[] }) => (
  <TitledCard title="Cambios de la ficha">
    {history.length ? (
      <ol>
        {[...history.entries()].map(([index, { action, actor, at, changes }]) => (
          <li
            key={index}
            className="wrap-anywhere flex flex-wrap items-baseline justify-between gap-x-4 border-t px-4.5 py-2.5"
          >
            <span className="font-semibold">{action}</span>
            <span className="text-muted text-note">{joinWithDots(actor, formatDateTime(at))}</span>
            {changes?.length > 0 && <p className="w-full text-muted text-note">{joinWithDots(...changes)}</p>}
          </li>
        ))}
      </ol>
    ) : (
      <EmptyState>Los próximos cambios quedarán registrados acá.</EmptyState>
    )}
  </TitledCard>
)
