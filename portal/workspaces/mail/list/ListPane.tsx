import { useQuery } from '@tanstack/react-query'
import { ActionButton } from '#core/ui/Button.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { repeat, Skeleton, SkeletonBlock } from '#kit/loading/skeletonShapes.tsx'
import { pluralize } from '../../shared/pluralize.ts'
import type { MailPage } from '../page/useMailPage.ts'
import { draftsQuery } from '../queries.ts'
import { DraftList } from './DraftList.tsx'

function emptyListText({ search, view }: MailPage) {
  if (search) return 'No encontramos correos con esa búsqueda.'
  return view === 'all'
    ? 'Los mensajes que prepares acá o con el asistente van a aparecer acá.'
    : 'Todavía no hay correos en esta vista.'
}

const LIST_SKELETON = (
  <Skeleton label="Cargando tus correos…" className="px-4.5 pt-4">
    {repeat(5, () => (
      <div className="flex h-30 gap-3">
        <SkeletonBlock className="size-8.5 shrink-0 rounded-full" />
        <div className="min-w-0 flex-1 space-y-2.5">
          <SkeletonBlock className="w-40" />
          <SkeletonBlock className="w-52" />
          <SkeletonBlock className="h-2.5" />
          <SkeletonBlock className="h-2.5 w-20" />
        </div>
      </div>
    ))}
  </Skeleton>
)

export function ListPane({ page }: { page: MailPage }) {
  const drafts = useQuery(draftsQuery)
  const { visibleDrafts, search } = page
  return (
    <section aria-label="Tus correos" className="sticky top-0 flex max-h-[max(24rem,100dvh-9rem)] flex-col">
      {drafts.data && (
        <p aria-live="polite" className="flex justify-between px-4.5 pt-3 pb-1.5 text-caption text-muted">
          <span className="figures">{pluralize(visibleDrafts.length, 'mensaje', 'mensajes')}</span>
          {search && <span className="font-semibold text-accent">Filtro activo</span>}
        </p>
      )}
      <ScreenState
        query={drafts}
        keepsData
        loading={LIST_SKELETON}
        retryLabel="Volver a intentar"
        isEmpty={() => visibleDrafts.length === 0}
        empty={emptyListText(page)}
        emptyAction={search && <ActionButton onClick={() => page.changeSearch('')}>Limpiar búsqueda</ActionButton>}
      >
        {() => (
          <DraftList
            drafts={visibleDrafts}
            filter={`${page.view} ${search}`}
            selectedId={page.selectedId}
            onOpen={page.openDraft}
          />
        )}
      </ScreenState>
    </section>
  )
}
