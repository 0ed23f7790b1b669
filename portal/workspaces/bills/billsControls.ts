import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { BillStatus, InvoicesWorkspaceData, ReceivedBillRow } from '#core/api/billRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

/** Each is a view, and a drill of the same name that its rows set. */
export const DRILLS = ['proveedor', 'sucursal'] as const
type Drill = (typeof DRILLS)[number]
export type BillsView = 'facturas' | 'agenda' | Drill | 'evolucion'

export type BillsControls = Partial<Record<Drill, NamedGroup>> & {
  view: BillsView
  status: BillStatus
  sort: Sort
  typed: string
  /** Until one is chosen, that of the widget's own dataset. */
  currency?: string
  /** The key of the open row. */
  open?: string
}

export type BillsSource = WorkspaceSource<InvoicesWorkspaceData, ReceivedBillRow>

export const START: BillsControls = {
  view: 'facturas',
  status: 'todas',
  sort: { key: 'vencimiento', dir: 'asc' },
  typed: '',
}

export const activeCurrency = (data: InvoicesWorkspaceData) => data.moneda_activa || 'ARS'

/** What holds before the user chooses anything: the section's filters, and what the widget's dataset is about. */
type Setting = SectionFilters & { clase: string; moneda?: string }

/** A drill goes over the section's filter, and outlives a change of it. */
export const billsRequest = (setting: Setting, controls: BillsControls, search = '') => ({
  clase: setting.clase,
  moneda: controls.currency ?? setting.moneda,
  mes: setting.mes,
  periodo: setting.periodo,
  desde: setting.desde,
  hasta: setting.hasta,
  plataforma: controls.proveedor?.clave ?? setting.plataforma,
  comercio: controls.sucursal?.clave ?? setting.comercio,
  sociedad: setting.sociedad,
  estado: controls.status,
  orden: controls.sort.key,
  dir: controls.sort.dir,
  buscar: search,
})
