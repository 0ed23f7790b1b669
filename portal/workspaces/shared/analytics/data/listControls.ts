// Controls and request of a list of card processor records that can be filtered by store, card and platform.
import { useCallback } from 'react'
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { GroupKind } from '../tables/groupColumn.tsx'
import type { Sort } from '../tables/sorting.ts'
import { type Change, useChangeAndScroll, useControls, useDebouncedSearch } from './useControls.ts'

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

/** Returns a text that changes with the period or the section's filters. The workspace's controls are then reset. */
export function sectionFilterKey({ desde, hasta }: Period, filters: SectionFilters) {
  const { periodo, plataforma, comercio, sociedad, tipo_fecha } = filters
  return [desde, hasta, periodo, plataforma, comercio, sociedad, tipo_fecha].join('|')
}

/**
 * Returns the parameters of the list's request. The days are those that the server chose for the widget. A drill-down
 * filter overrides the section's filter.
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
 * Returns the status and search for the request while `listView` is chosen. The other views do not show them, so there
 * the downloaded file would lack most rows without a word.
 */
export const visibleListFilters = (listView: string, { view, status }: ListControls, search: string) =>
  view === listView ? { estado: status, buscar: search } : { estado: INITIAL_LIST_CONTROLS.status, buscar: '' }

/** Returns whether the section is already filtered by one store or platform, so that its breakdown has only one row. */
export const isSectionFilteredBy = (kind: GroupKind, { comercio, plataforma }: SectionFilters) =>
  Boolean({ sucursal: comercio, plataforma, tarjeta: undefined }[kind])

/**
 * Keeps the controls of a list with drill-down filters. `initialControls.view` must be the view that shows the list. Pass
 * `listCard` to the `ListCard` as its `ref`.
 */
export function useListControls<Controls extends ListControls>(initialControls: Controls, resetKey: string) {
  const [controls, set] = useControls(initialControls, resetKey, ['view'])
  const debouncedSearch = useDebouncedSearch(controls.typed, SEARCH_DELAY_MS)

  /** Changes controls, and closes the open row unless the patch opens one. */
  const change = useCallback<Change<Controls>>((patch) => set({ open: undefined, ...patch }), [set])
  const { changeAndScroll, listCard } = useChangeAndScroll(change)

  // The server searches only the list; the other views search their rows in the browser.
  return {
    controls,
    change,
    changeAndScroll,
    listCard,
    search: controls.view === initialControls.view ? debouncedSearch : '',
  }
}
