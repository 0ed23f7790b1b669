import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { PromotionPlanRow, PromotionStatus } from '#core/api/promotionRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import {
  INITIAL_LIST_CONTROLS,
  type ListControls,
  visibleListFilters,
} from '#workspaces/shared/analytics/data/listControls.ts'
import type { GroupKind } from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'promotions-workspace' | 'promo-op-detail'> {}
}

export type PromotionsView = 'planes' | 'operaciones' | GroupKind | 'campanas' | 'evolucion'

export type PromotionsControls = ListControls<PromotionsView, PromotionStatus> & {
  /** The key of a group of plans, or the number of installments of a single plan. */
  cuotas?: NamedGroup
  /** How the three breakdowns are sorted. */
  breakdownSort: Sort
}

export const INITIAL_CONTROLS: PromotionsControls = {
  ...INITIAL_LIST_CONTROLS,
  view: 'planes',
  breakdownSort: { key: 'costo', dir: 'desc' },
}

export const GROUP_FILTERS = ['plataforma', 'tarjeta', 'sucursal', 'cuotas'] as const

/** Returns the request for the current controls, which override the section's filters. */
export const buildPromotionsRequest = (filters: SectionFilters, controls: PromotionsControls, search = '') => ({
  periodo: filters.periodo,
  desde: filters.desde,
  hasta: filters.hasta,
  plataforma: controls.plataforma?.clave || filters.plataforma,
  comercio: controls.sucursal?.clave || filters.comercio,
  sociedad: filters.sociedad,
  tipo_fecha: filters.tipo_fecha,
  tarjeta: controls.tarjeta?.clave || filters.tarjeta,
  cuotas: controls.cuotas?.clave || filters.cuotas,
  ...visibleListFilters('operaciones', controls, search),
  orden: controls.sort.key,
  dir: controls.sort.dir,
})

/** Matches the server's text for a missing card, such as "Sin tarjeta". The server cannot filter by this text. */
const NO_CARD = /^(Sin|No|Sem) /

/**
 * Returns the filters for a clicked plan. The server cannot filter by plan, so the number of installments is used, or
 * `sin_cuotas` if it is unknown. The filter is also named after the number ("3x"), because it may include other plans.
 * If the plan has no card, the card filter does not change.
 */
export const filtersForPlan = ({ tarjeta, cuotas, ...plan }: PromotionPlanRow): Partial<PromotionsControls> => ({
  plataforma: { clave: plan.plataforma, nombre: plan.plataforma_nombre },
  ...(tarjeta && !NO_CARD.test(tarjeta) && { tarjeta: { clave: tarjeta, nombre: tarjeta } }),
  cuotas: { clave: String(cuotas ?? 'sin_cuotas'), nombre: cuotas ? `${cuotas}x` : plan.plan_nombre },
})
