import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { InvestmentState } from '#core/api/investmentRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'investments-workspace'> {}
}

export type InvestmentControls = {
  tab: 'posiciones' | 'banco' | 'evolucion' | 'historial'
  /** The chosen currency. If undefined, the server chooses one. */
  currency?: string
  state: InvestmentState
  /** The chosen bank. It overrides the section's platform. */
  bank?: NamedGroup
  typed: string
  sort: Sort
  /** The key of the open position. */
  open?: string
}

export const INITIAL_CONTROLS: InvestmentControls = {
  tab: 'posiciones',
  state: 'vigentes',
  typed: '',
  sort: { key: 'valor', dir: 'desc' },
}

/** The controls that are kept when the section's filters change. Only the open position is closed. */
export const KEPT_CONTROLS: Array<keyof InvestmentControls> = ['tab', 'currency', 'state', 'bank', 'typed', 'sort']

export const investmentsResetKey = ({ periodo, desde, hasta, plataforma, sociedad }: SectionFilters) =>
  [periodo, desde, hasta, plataforma, sociedad].join('|')

export function buildInvestmentsRequest(filters: SectionFilters, controls: InvestmentControls, search = '') {
  const { periodo, desde, hasta, plataforma, sociedad } = filters
  return {
    periodo,
    desde,
    hasta,
    moneda: controls.currency,
    plataforma: controls.bank?.clave ?? plataforma,
    sociedad,
    estado: controls.state,
    buscar: search,
    orden: controls.sort.key,
    dir: controls.sort.dir,
  }
}
