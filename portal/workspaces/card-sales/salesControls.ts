import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { SaleStatus, SalesWorkspaceData } from '#core/api/cardSaleRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'sales-workspace' | 'sales-detail'> {}
}

/** Each is a view, and a drill of the same name that its rows set. */
export type Drill = 'sucursal' | 'tarjeta' | 'cuotas' | 'plataforma'
export type SalesView = 'operaciones' | Drill | 'evolucion'

export type SalesControls = Partial<Record<Drill, NamedGroup>> & {
  view: SalesView
  status: SaleStatus
  sort: Sort
  typed: string
  /** The key of the open sale. */
  open?: string
}

export const START: SalesControls = {
  view: 'operaciones',
  status: 'todas',
  sort: { key: 'fecha', dir: 'desc' },
  typed: '',
}

export const SEARCH_DELAY_MS = 240
const PAGE_SIZE = 60

type Period = SalesWorkspaceData['periodo']

/** When this changes the workspace is about other sales, and its controls start anew. */
export function subjectOf({ desde, hasta }: Period, filters: SectionFilters) {
  const { periodo, plataforma, comercio, sociedad, tipo_fecha } = filters
  return [desde, hasta, periodo, plataforma, comercio, sociedad, tipo_fecha].join('|')
}

/** The days are those that the server chose for the widget. Only the list is searched by the server. */
export function salesRequest({ desde, hasta }: Period, filters: SectionFilters, controls: SalesControls, search = '') {
  return {
    desde,
    hasta,
    plataforma: controls.plataforma?.clave ?? filters.plataforma,
    comercio: controls.sucursal?.clave ?? filters.comercio,
    sociedad: filters.sociedad,
    tipo_fecha: filters.tipo_fecha,
    tarjeta: controls.tarjeta?.clave,
    cuotas: controls.cuotas?.clave,
    estado: controls.status,
    orden: controls.sort.key,
    dir: controls.sort.dir,
    limite: PAGE_SIZE,
    buscar: controls.view === 'operaciones' ? search : '',
  }
}
