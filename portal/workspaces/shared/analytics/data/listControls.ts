// The controls and the request of a list of card processor records, which can be filtered by store, card and platform.
import { useCallback } from 'react'
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { GroupKind } from '../tables/groupNameColumn.tsx'
import type { Sort } from '../tables/sorting.ts'
import { type ChangeControls, useChangeAndScrollToList, useControls, useDebouncedSearch } from './useControls.ts'

const SEARCH_DELAY_MS = 240
const PAGE_SIZE = 60

type Period = { desde: string | null; hasta: string | null }

export type ListControls<View = string, Status = string> = Partial<Record<GroupKind, NamedGroup>> & {
  view: View
  status: Status
  sort: Sort
  typed: string
  /** The key of the open row. */
  open?: string
}

export const INITIAL_LIST_CONTROLS = { status: 'todas', sort: { key: 'fecha', dir: 'desc' }, typed: '' } as const

/** Returns the `resetKey` for `useControls`. It changes when the period or the section's filters change. */
export function sectionFilterKey({ desde, hasta }: Period, filters: SectionFilters) {
  const { periodo, plataforma, comercio, sociedad, tipo_fecha } = filters
  return [desde, hasta, periodo, plataforma, comercio, sociedad, tipo_fecha].join('|')
}

/**
 * Returns the parameters of the request. The period is that of the widget's data. If the user has clicked a group, such
 * as a store, it overrides the section's filter.
 */
export function buildListQuery({ desde, hasta }: Period, filters: SectionFilters, controls: ListControls, search = '') {
  return {
    desde,
    hasta,
    plataforma: controls.plataforma?.clave ?? filters.plataforma,
    comercio: controls.sucursal?.clave ?? filters.comercio,
    sociedad: filters.sociedad,
    tipo_fecha: filters.tipo_fecha,
    tarjeta: controls.tarjeta?.clave,
    estado: controls.status,
    orden: controls.sort.key,
    dir: controls.sort.dir,
    limite: PAGE_SIZE,
    buscar: search,
  }
}

/**
 * Returns the status and the search for the request, or their defaults if another view than `listView` is open. Other
 * views do not show these filters, so the user would not know why rows are missing from a downloaded file.
 */
export const visibleListFilters = (listView: string, { view, status }: ListControls, search: string) =>
  view === listView ? { estado: status, buscar: search } : { estado: INITIAL_LIST_CONTROLS.status, buscar: '' }

/**
 * Returns whether the section is already filtered by one store or one platform. The breakdown by store or by platform
 * would then have only one row.
 */
export const isSectionFilteredBy = (kind: GroupKind, { comercio, plataforma }: SectionFilters) =>
  Boolean({ sucursal: comercio, plataforma, tarjeta: undefined }[kind])

/**
 * Keeps the controls of a list that the user can filter by clicking a store, card or platform. `initialControls.view`
 * must be the view that shows the list. Pass `listCard` to the `ListCard` as its `ref`.
 */
export function useListControls<Controls extends ListControls>(initialControls: Controls, resetKey: string) {
  const [controls, set] = useControls(initialControls, resetKey, ['view'])
  const debouncedSearch = useDebouncedSearch(controls.typed, SEARCH_DELAY_MS)

  /** Changes controls, and closes the open row unless `patch` opens another one. */
  const change = useCallback<ChangeControls<Controls>>((patch) => set({ open: undefined, ...patch }), [set])
  const { changeAndScroll, listCard } = useChangeAndScrollToList(change)

  // Send the search to the server only for the list. The other views search their rows in the browser.
  return {
    controls,
    change,
    changeAndScroll,
    listCard,
    search: controls.view === initialControls.view ? debouncedSearch : '',
  }
}
