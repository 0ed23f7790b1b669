import type { SettlementStatus } from '#core/api/settlementRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import { INITIAL_LIST_CONTROLS, type ListControls } from '#workspaces/shared/analytics/data/listControls.ts'
import type { GroupKind } from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'settlement-workspace'> {}
}

export type SettlementsControls = ListControls<'liquidaciones' | GroupKind | 'dia' | 'evolucion', SettlementStatus>

export const INITIAL_CONTROLS: SettlementsControls = { ...INITIAL_LIST_CONTROLS, view: 'liquidaciones' }

/** For each type of alert, the status by which the list is filtered when the user clicks the alert. */
export const ALERT_STATUSES = new Map<string, SettlementStatus>([
  ['no_cierran', 'con_diferencia'],
  ['atrasadas_banco', 'pendientes'],
  ['sin_importe', 'sin_neto'],
])
