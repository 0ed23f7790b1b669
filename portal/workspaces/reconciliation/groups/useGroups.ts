import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { groupsQuery } from '../queries.ts'
import type { GroupFilters } from '../run/useRunDialog.ts'
import type { Workspace } from '../run/useWorkspace.ts'

/**
 * Fetches a page of the run's groups. The dialog keeps the filters, so that they are still set when the user returns
 * from a group.
 */
export function useGroups({ run, dialog }: Workspace, { onlyConfirmed = false } = {}) {
  const { groupFilters: filters, setGroupFilters } = dialog
  const query = useQuery(groupsQuery(run, { ...filters, solo_confirmados: onlyConfirmed }))
  const lastPage = query.isFetching || !query.data ? undefined : Math.max(1, query.data.paginas ?? 1)

  // If the user undoes the only group of the last page, go to the page before.
  useEffect(() => {
    if (lastPage && filters.pagina > lastPage) setGroupFilters({ ...filters, pagina: lastPage })
  }, [lastPage, filters, setGroupFilters])

  return {
    query,
    filters,
    changeFilters: (change: Partial<GroupFilters>) => setGroupFilters({ ...filters, ...change, pagina: 1 }),
    goToPage: (pagina: number) => setGroupFilters({ ...filters, pagina }),
  }
}

export type Groups = ReturnType<typeof useGroups>
