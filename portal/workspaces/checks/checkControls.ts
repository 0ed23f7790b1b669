import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { CheckRecord, ChecksSummary } from '#core/api/checkRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'checks-workspace' | 'check-detail'> {}
}

type CheckControls = {
  view: 'cheques' | 'banco' | 'estado' | 'mensual' | 'agenda'
  /** The chosen status. An alert can also set a status that has no filter chip. */
  status: string
  /** A bank's own text for a status. Set when the user clicks this status in the table by status. */
  reported?: string
  bank?: NamedGroup
  type: 'todos' | 'CPD' | 'CC'
  direction: 'todos' | 'recibidos' | 'emitidos'
  /** The search text, updated when the user pauses typing. */
  search: string
  sort: Sort
}

export type ControlProps = { controls: CheckControls; change: ChangeControls<CheckControls> }

export const INITIAL_CONTROLS: CheckControls = {
  view: 'cheques',
  status: 'todos',
  type: 'todos',
  direction: 'todos',
  search: '',
  sort: { key: 'fecha', dir: 'desc' },
}

export const keyOfCheck = ({ platform, ext_id }: CheckRecord) => `${platform}|${ext_id}`

/**
 * Returns the controls that list the checks with this status. Also removes the filter by a bank's own status text,
 * because the two filters could contradict each other.
 */
export const controlsForCheckStatus = (status: string) => ({ view: 'cheques', status, reported: undefined }) as const

/** Returns the request for the current controls. A chosen bank overrides the section's bank. */
export const buildChecksQuery = (filters: SectionFilters, controls: CheckControls, month: string) => ({
  periodo: filters.periodo,
  desde: filters.desde,
  hasta: filters.hasta,
  plataforma: controls.bank?.clave ?? filters.plataforma,
  sociedad: filters.sociedad,
  mes: month,
  estado: controls.status,
  estado_raw: controls.reported,
  tipo: controls.type,
  direccion: controls.direction,
  buscar: controls.search,
  orden: controls.sort.key,
  dir: controls.sort.dir,
})

/**
 * Returns whether the counts of received and issued checks include only active checks. The server may also count paid
 * and rejected ones.
 */
export const areOnlyActiveChecksCounted = ({ recibidos_n, emitidos_n, cpd_n, cc_n, activos_n }: ChecksSummary) =>
  (recibidos_n + emitidos_n || cpd_n + cc_n) <= activos_n
