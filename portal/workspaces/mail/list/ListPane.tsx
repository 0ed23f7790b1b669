import { useQuery } from '@tanstack/react-query'
import { ActionButton } from '#core/ui/Button.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { counted } from '../../shared/counted.ts'
import type { MailPage } from '../page/useMailPage.ts'
import { draftsQuery } from '../queries.ts'
import { DraftList } from './DraftList.tsx'

function emptyText({ search, view }: MailPage) {
  if (search) return 'No encontramos correos con esa búsqueda.'
  return view === 'all'
    ? 'Los mensajes que prepares acá o con el asistente van a aparecer acá.'
    : 'Todavía no hay correos en esta vista.'
}

export function ListPane({ page }: { page: MailPage }) {
  const drafts = useQuery(draftsQuery)
  const { listed, search } = page
  return (
    <section aria-label="Tus correos" className="sticky top-0 flex max-h-[max(24rem,100dvh-9rem)] flex-col">
      {drafts.isSuccess && (
        <p aria-live="polite" className="flex justify-between px-4.5 pt-3 pb-1.5 text-caption text-muted">
          <span className="figures">{counted(listed.length, 'mensaje', 'mensajes')}</span>
          {search && <span className="font-semibold text-accent">Filtro activo</span>}
        </p>
      )}
      <ScreenState
        query={drafts}
        loading={<TableSkeleton rows={5} cols={4} compact />}
        retryLabel="Volver a intentar"
        isEmpty={() => listed.length === 0}
        empty={emptyText(page)}
        emptyAction={search && <ActionButton onClick={() => page.changeSearch('')}>Limpiar búsqueda</ActionButton>}
      >
        {() => (
          <DraftList
            drafts={listed}
            filter={`${page.view} ${search}`}
            selectedId={page.selectedId}
            onOpen={page.openDraft}
          />
        )}
      </ScreenState>
    </section>
  )
}
