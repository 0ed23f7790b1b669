import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { UsersIcon } from '#locale/brivokUiIcons.ts'
import { formatUtcDate } from '#locale/formatDates.ts'
import { PaneCard } from '../parts/PaneCard.tsx'
import { PaneRowsSkeleton } from '../parts/PaneRows.tsx'
import { ScrollList } from '../parts/ScrollList.tsx'
import { CardQueryState } from './CardQueryState.tsx'
import { accessRequestsQuery } from './systemQueries.ts'

export function AccessRequestsCard() {
  const requests = useQuery(accessRequestsQuery)
  return (
    <PaneCard
      mark={<UsersIcon />}
      title="Solicitudes de acceso"
      description="Personas que se sumaron a la lista desde la web."
      aside={
        <ActionButton aria-disabled={requests.isFetching} onClick={() => requests.isFetching || requests.refetch()}>
          Actualizar
        </ActionButton>
      }
    >
      <CardQueryState
        query={requests}
        loading={<PaneRowsSkeleton label="Cargando solicitudes…" />}
        failed="No pudimos cargar las solicitudes."
        empty="Las solicitudes aparecerán acá cuando alguien pida acceso."
      >
        {(entries) => (
          <ScrollList label="Personas que pidieron acceso" className="max-h-96">
            {entries.map(({ name, company, email, need, created_at }) => (
              <li key={`${email} ${created_at}`} className="wrap-anywhere py-3 text-compact first:pt-0 last:pb-0">
                <div className="flex items-baseline justify-between gap-3">
                  <span className="font-semibold">{joinWithDots(name, company)}</span>
                  <span className="figures shrink-0 text-caption text-muted">{formatUtcDate(created_at)}</span>
                </div>
                <p className="text-muted text-note">{email}</p>
                {need && <p className="mt-1 whitespace-pre-line">{need}</p>}
              </li>
            ))}
          </ScrollList>
        )}
      </CardQueryState>
    </PaneCard>
  )
}
