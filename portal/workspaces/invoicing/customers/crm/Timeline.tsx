import { useId } from 'react'
import type { CustomerTimelineEntry } from '#core/api/crm.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { ActivityDoneButton } from '../../../shared/ActivityDoneButton.tsx'
import { ACTIVITY_KINDS } from '../../../shared/crm.ts'
import { TitledCard } from '../../../shared/page/TitledCard.tsx'

type Handlers = {
  busy: boolean
  /** Undefined if the user may not edit. */
  onToggle?: (entry: CustomerTimelineEntry) => void
  onInvoice: (id: string) => void
}

function SourcePill({ source, kind = '' }: CustomerTimelineEntry) {
  if (source === 'invoice') return <Pill tone="ok">Comprobante</Pill>
  if (source === 'deal') return <Pill tone="warn">Oportunidad</Pill>
  return <Pill>{ACTIVITY_KINDS.get(kind) ?? 'Actividad'}</Pill>
}

function TimelineEntry({ entry, busy, onToggle, onInvoice }: Handlers & { entry: CustomerTimelineEntry }) {
  const { source, title, detail, done, dueDate, amountCents, currency } = entry
  const titleId = useId()
  return (
    <li className="flex items-start gap-2.5 border-t px-4.5 py-2.5">
      {source === 'activity' && onToggle && (
        <ActivityDoneButton
          done={done}
          aria-describedby={titleId}
          aria-disabled={busy}
          onClick={() => onToggle(entry)}
        />
      )}
      <div className="wrap-anywhere min-w-0 flex-1">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <SourcePill {...entry} />
          {source === 'invoice' ? (
            <button
              type="button"
              onClick={() => onInvoice(entry.refId)}
              className="touch-target rounded-sm text-left text-accent hover:underline"
            >
              {title}
            </button>
          ) : (
            <span id={titleId} className={done ? 'text-muted line-through' : undefined}>
              {title}
            </span>
          )}
          {dueDate && <Pill>Vence {formatDate(dueDate)}</Pill>}
        </div>
        {detail && <p className="mt-0.5 text-muted text-note">{detail}</p>}
      </div>
      <div className="figures whitespace-nowrap text-right">
        {amountCents != null && currency && <div>{formatCents(amountCents, currency)}</div>}
        <div className="text-caption text-muted">{formatDate(entry.date)}</div>
      </div>
    </li>
  )
}

export const Timeline = ({ entries, ...handlers }: Handlers & { entries: CustomerTimelineEntry[] }) => (
  <TitledCard
    title="Timeline 360°"
    description="Actividades, tareas, oportunidades y comprobantes ordenados cronológicamente"
  >
    {entries.length ? (
      <ol>
        {entries.map((entry) => (
          <TimelineEntry key={entry.id} entry={entry} {...handlers} />
        ))}
      </ol>
    ) : (
      <EmptyState>Aún no hay movimientos registrados para este cliente.</EmptyState>
    )}
  </TitledCard>
)
