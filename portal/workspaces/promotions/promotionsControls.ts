import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { PromotionPlanRow, PromotionStatus } from '#core/api/promotionRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import { LIST_START, type ListControls } from '#workspaces/shared/analytics/data/drilledList.ts'
import type { GroupKind } from '#workspaces/shared/analytics/tables/groupColumn.tsx'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'promotions-workspace' | 'promo-op-detail'> {}
}

export type PromotionsView = 'planes' | 'operaciones' | GroupKind | 'campanas' | 'evolucion'

export type PromotionsControls = ListControls<PromotionsView, PromotionStatus> & {
  /** A tier's key, or a plan's number of instalments. */
  cuotas?: NamedGroup
  /** One order for the three breakdowns. */
  breakdownSort: Sort
}

export const START: PromotionsControls = { ...LIST_START, view: 'planes', breakdownSort: { key: 'costo', dir: 'desc' } }

export const PICKS = ['plataforma', 'tarjeta', 'sucursal', 'cuotas'] as const

/** A pick goes over the section's filter, and outlives a change of it. */
export const promotionsRequest = (filters: SectionFilters, controls: PromotionsControls, search = '') => ({
  periodo: filters.periodo,
  desde: filters.desde,
  hasta: filters.hasta,
  plataforma: controls.plataforma?.clave || filters.plataforma,
  comercio: controls.sucursal?.clave || filters.comercio,
  sociedad: filters.sociedad,
  tipo_fecha: filters.tipo_fecha,
  tarjeta: controls.tarjeta?.clave || filters.tarjeta,
  cuotas: controls.cuotas?.clave || filters.cuotas,
  estado: controls.status,
  orden: controls.sort.key,
  dir: controls.sort.dir,
  buscar: search,
})

/** The server words a missing card, "Sin tarjeta", and cannot filter by those words. */
const NO_CARD = /^(Sin|No|Sem) /

/** Sales without a plan are a tier of their own. A card that is not named stays as it was picked. */
export const filtersForPlan = ({ tarjeta, cuotas, ...plan }: PromotionPlanRow): Partial<PromotionsControls> => ({
  plataforma: { clave: plan.plataforma, nombre: plan.plataforma_nombre },
  ...(tarjeta && !NO_CARD.test(tarjeta) && { tarjeta: { clave: tarjeta, nombre: tarjeta } }),
  cuotas: { clave: String(cuotas ?? 'sin_cuotas'), nombre: plan.plan_nombre },
})
