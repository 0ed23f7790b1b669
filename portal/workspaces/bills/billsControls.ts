import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { BillStatus, InvoicesWorkspaceData, ReceivedBillRow } from '#core/api/billRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { visibleListFilters } from '#workspaces/shared/analytics/data/listControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

/** The views that group the bills. A click on a group opens the list, filtered by that provider or branch. */
export const BILL_GROUP_FILTERS = ['proveedor', 'sucursal'] as const
type BillGroupKind = (typeof BILL_GROUP_FILTERS)[number]
export type BillsView = 'facturas' | 'agenda' | BillGroupKind | 'evolucion'

export type BillsControls = Partial<Record<BillGroupKind, NamedGroup>> & {
  view: BillsView
  status: BillStatus
  sort: Sort
  typed: string
  /** The chosen currency. Until the user chooses one, that of the widget's data is used. */
  currency?: string
  /** The key of the open row. */
  open?: string
}

export type BillsSource = WorkspaceSource<InvoicesWorkspaceData, ReceivedBillRow>

export const INITIAL_CONTROLS: BillsControls = {
  view: 'facturas',
  status: 'todas',
  sort: { key: 'vencimiento', dir: 'asc' },
  typed: '',
}

export const activeCurrency = (data: InvoicesWorkspaceData) => data.moneda_activa || 'ARS'

/**
 * The defaults before the user changes any control: the section's filters, and the class and currency of the widget's
 * data.
 */
type BillsDefaults = SectionFilters & { clase: string; moneda?: string }

/**
 * Returns the request for the current controls. A provider or branch that the user has clicked overrides the section's
 * filter.
 */
export const buildBillsQuery = (defaults: BillsDefaults, controls: BillsControls, search = '') => ({
  clase: defaults.clase,
  moneda: controls.currency ?? defaults.moneda,
  mes: defaults.mes,
  periodo: defaults.periodo,
  desde: defaults.desde,
  hasta: defaults.hasta,
  plataforma: controls.proveedor?.clave ?? defaults.plataforma,
  comercio: controls.sucursal?.clave ?? defaults.comercio,
  sociedad: defaults.sociedad,
  ...visibleListFilters('facturas', controls, search),
  orden: controls.sort.key,
  dir: controls.sort.dir,
})
