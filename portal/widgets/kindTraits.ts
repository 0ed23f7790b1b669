// How the card treats each kind. A kind that is not named has no trait.

import type { WidgetKind, WidgetRecord } from '#core/api/boardRecords.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import { RECONCILIATIONS, SCREENS, SCREENS_WITH_OWN_PERIOD } from '#kit/sections/screenKinds.ts'

const among =
  (...kinds: WidgetKind[]) =>
  ({ tipo }: Pick<WidgetRecord, 'tipo'>) =>
    (kinds as string[]).includes(tipo)

export const isReconciliationKind = among(...RECONCILIATIONS)
export const loadsOwnData = among(...RECONCILIATIONS, 'vista')
export const hasOwnHeader = among(...SCREENS, 'inversiones')
export const isFlatInSection = among(...SCREENS, 'vista')
export const isFigure = among('kpi', 'progreso')

const OWN_TABLES: WidgetKind[] = ['objeto', 'kanban', 'formulario']
/** The company's own, which no section filter narrows. */
export const isOwnTable = among(...OWN_TABLES)

export const hasNoSubtitle = among(...SCREENS_WITH_OWN_PERIOD, 'nota', 'vista', ...OWN_TABLES, 'cotizaciones')
export const namesNoPeriod = among(
  'agenda',
  'calendario',
  'cronograma',
  'hallazgos',
  'antiguedad',
  'cuentas',
  'cobros_estado',
)

/** Workspaces that hide the section's period in every view, and so from the start. */
export const isTimeless = among('crm_pipeline', 'finanzas_personales')

/** Those with the chart/data switch, the expanded view and the CSV. */
export const isChartKind = among(
  'barras',
  'columnas',
  'linea',
  'area',
  'apilado',
  'dona',
  'desglose',
  'cascada',
  'antiguedad',
  'mapa',
  'cronograma',
  'visualizacion',
)

/** Those whose menu in a section also switches between chart and table. */
export const hasTableEntry = (w: Pick<WidgetRecord, 'tipo'>) => isChartKind(w) && !among('desglose', 'visualizacion')(w)

/** Without it the card does not ask the server. */
export function permissionFor(w: Pick<WidgetRecord, 'tipo'>): Permission | undefined {
  if (w.tipo === 'impuestos') return 'ver_impuestos'
  if (w.tipo === 'banco' || isReconciliationKind(w)) return 'ver_conciliacion'
}
