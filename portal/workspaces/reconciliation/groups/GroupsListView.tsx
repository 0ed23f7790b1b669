import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { Pager } from '#kit/lists/Pager.tsx'
import { Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { DialogPage } from '../run/DialogPage.tsx'
import type { RunWorkspaceProps } from '../run/useWorkspace.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { GroupCard } from './GroupCard.tsx'
import { useGroups } from './useGroups.ts'

export function GroupsListView({ workspace }: RunWorkspaceProps) {
  const t = useReconciliationTexts()
  const { query, filters, changeFilters, goToPage } = useGroups(workspace)
  const page = query.data?.pagina ?? 1
  const tools = (
    <>
      <SearchBox
        label={t.pair('Buscar por título, fecha o descripción', 'Search title, date or description')}
        value={filters.buscar}
        onChange={(buscar) => changeFilters({ buscar })}
        className="w-auto flex-1 basis-56"
      />
      <Checkbox
        label={t.pair('Solo con diferencias', 'Only with differences')}
        checked={filters.solo_diferencias}
        onChange={(solo_diferencias) => changeFilters({ solo_diferencias })}
        className="text-compact"
      />
    </>
  )
  const pager = <Pager page={page} pages={query.data?.paginas} busy={query.isFetching} onPage={goToPage} />
  return (
    <DialogPage workspace={workspace} tools={tools} footer={pager} page={page}>
      <ScreenState
        query={query}
        loading={
          <TableSkeleton rows={5} cols={4} label={t.pair('Cargando conciliaciones…', 'Loading reconciliations…')} />
        }
        empty={t.pair('No hay conciliaciones para esta búsqueda.', 'No reconciliations match this search.')}
        isEmpty={({ grupos }) => !grupos.length}
      >
        {({ grupos }) => (
          <Refreshing active={query.isFetching}>
            <ul className="grid grid-cols-1 gap-2">
              {grupos.map((group) => (
                <GroupCard key={group.id} workspace={workspace} group={group} />
              ))}
            </ul>
          </Refreshing>
        )}
      </ScreenState>
    </DialogPage>
  )
}
