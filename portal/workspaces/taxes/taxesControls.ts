import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { TaxCategory, TaxesWorkspaceData, TaxOrigin } from '#core/api/taxRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'tax-workspace-drill' | 'tax-daily'> {}
}

export type ConceptGrouping = 'concepto' | 'plataforma' | 'provincia'
/** The groupings whose rows can be clicked. A click filters the taxes by that store or card. */
export type StoreOrCard = 'sucursal' | 'tarjeta'
type Grouping = ConceptGrouping | StoreOrCard | 'evolucion'

export type TaxesControls = Partial<Record<StoreOrCard, NamedGroup>> & {
  origin: TaxOrigin | 'todos'
  category: TaxCategory | 'todas'
  grouping: Grouping
  typed: string
  sort: Sort
  /** The id of the open row. */
  open?: string
}

export const INITIAL_CONTROLS: TaxesControls = {
  origin: 'todos',
  category: 'todas',
  grouping: 'concepto',
  typed: '',
  sort: { key: 'importe', dir: 'desc' },
}

/** The controls that are kept when the period changes, so that users can compare months. */
export const KEPT_CONTROLS: Array<keyof TaxesControls> = ['origin', 'category', 'grouping', 'typed', 'sort']

export const isStoreOrCard = (grouping: Grouping) => grouping === 'sucursal' || grouping === 'tarjeta'

/**
 * Returns the parameters of the request. The period is that of the widget's data. If the user has clicked a group, such
 * as a store, it overrides the section's filter.
 */
export const buildTaxesRequest = (
  { periodo }: TaxesWorkspaceData,
  filters: SectionFilters,
  controls: TaxesControls,
) => ({
  desde: periodo.desde,
  hasta: periodo.hasta,
  plataforma: filters.plataforma,
  comercio: controls.sucursal?.clave ?? filters.comercio,
  sociedad: filters.sociedad,
  tipo_fecha: filters.tipo_fecha,
  tarjeta: controls.tarjeta?.clave,
  origen: controls.origin,
})

export type TaxesRequest = ReturnType<typeof buildTaxesRequest>
