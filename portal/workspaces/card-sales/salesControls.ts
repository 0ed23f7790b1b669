import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { SaleStatus, SalesWorkspaceData } from '#core/api/cardSaleRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import {
  buildListQuery,
  INITIAL_LIST_CONTROLS,
  type ListControls,
} from '#workspaces/shared/analytics/data/listControls.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'sales-workspace' | 'sales-detail'> {}
}

/** The views that group the sales. A click on a group sets the filter with the same name. */
type SalesGroupKind = 'sucursal' | 'tarjeta' | 'cuotas' | 'plataforma'
type SalesView = 'operaciones' | SalesGroupKind | 'evolucion'

export type SalesControls = ListControls<SalesView, SaleStatus> & { cuotas?: NamedGroup }

export const INITIAL_CONTROLS: SalesControls = { ...INITIAL_LIST_CONTROLS, view: 'operaciones' }

type Period = SalesWorkspaceData['periodo']

export const buildSalesQuery = (period: Period, filters: SectionFilters, controls: SalesControls, search?: string) => ({
  cuotas: controls.cuotas?.clave,
  ...buildListQuery(period, filters, controls, search),
})
