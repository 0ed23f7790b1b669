// The traits of each kind of widget: how its card looks, and which filters of its section apply to it.

import { asRecord } from '#base/values.ts'
import type { WidgetKind, WidgetRecord } from '#core/api/boardRecords.ts'
import type { Permission } from '#core/api/sessionRecords.ts'

/** Permissions that can be a trait. The card of such a kind requests data only if the user has the permission. */
const DATA_PERMISSIONS = ['ver_conciliacion', 'ver_impuestos'] as const satisfies Permission[]

type Trait =
  | (typeof DATA_PERMISSIONS)[number]
  | 'screen' // a whole screen with its own header and search
  | 'ownPeriod' // a screen that shows its period itself, so the card has no subtitle
  | 'hidesPeriod' // a screen that never uses the section's period, so its filter is hidden from the start
  | 'reconciliation'
  | 'page' // designed by the agent; it has no card and requests its own data
  | 'ownTable' // a table that the company has defined, to which no section filter applies
  | 'figure'
  | 'chart' // with the switch between chart and data, the enlarged view and the CSV export
  | 'noTableEntry' // a chart whose menu in a section does not repeat the switch to its table
  | 'hideable' // disappears when the section's charts are hidden
  | 'ownHeader'
  | 'noSubtitle'
  | 'namesNoPeriod' // shows no period in its subtitle
  | 'ignoresFilters' // ignores all filters of the section except its search
  | 'ignoresPeriod'
  | 'ignoresSearch'

const RECONCILIATION: Trait[] = ['reconciliation', 'screen', 'ownPeriod', 'ignoresFilters', 'ver_conciliacion']

/**
 * The traits of each kind. Without traits, a kind is a card with a subtitle, and all filters of its section apply to
 * it.
 */
const KINDS: Record<WidgetKind, Trait[]> = {
  agenda: ['namesNoPeriod', 'ignoresPeriod', 'ignoresSearch'],
  antiguedad: ['chart', 'namesNoPeriod'],
  apilado: ['chart', 'hideable'],
  area: ['chart', 'hideable'],
  banco: ['screen', 'ownPeriod', 'ignoresFilters', 'ver_conciliacion'],
  barras: ['chart', 'hideable'],
  // The subtitle names no period, because a calendar always shows one month.
  calendario: ['namesNoPeriod', 'ignoresPeriod', 'ignoresSearch'],
  calor: [],
  cartera_inversiones: ['screen', 'ownPeriod'],
  cascada: ['chart'],
  cheques: ['screen', 'ownPeriod'],
  cierre: ['screen', 'ownPeriod', 'ignoresPeriod'],
  cobros: ['screen', 'ownPeriod'],
  cobros_estado: ['namesNoPeriod', 'ignoresPeriod', 'ignoresSearch'],
  columnas: ['chart', 'hideable'],
  comparativo: ['hideable'],
  conciliacion_bancaria: RECONCILIATION,
  conciliacion_liquidaciones: RECONCILIATION,
  conciliacion_ventas: RECONCILIATION,
  cotizaciones: ['noSubtitle', 'ignoresFilters'],
  crm_pipeline: ['screen', 'hidesPeriod'],
  cronograma: ['chart', 'namesNoPeriod', 'ignoresPeriod', 'ignoresSearch'],
  cuentas: ['namesNoPeriod', 'ignoresPeriod'],
  cuentas_corrientes: ['screen', 'ignoresFilters'],
  desglose: ['chart', 'noTableEntry'],
  dona: ['chart', 'hideable'],
  ejecuciones: ['ignoresPeriod', 'ignoresSearch'],
  facturas: ['screen', 'ownPeriod'],
  finanzas_personales: ['screen', 'hidesPeriod'],
  flujo_caja: ['screen', 'ownPeriod', 'ignoresFilters'],
  formulario: ['ownTable'],
  hallazgos: ['namesNoPeriod', 'ignoresPeriod'],
  impuestos: ['screen', 'ownPeriod', 'ver_impuestos'],
  inversiones: ['ownHeader'],
  kanban: ['ownTable'],
  kpi: ['figure'],
  linea: ['chart', 'hideable'],
  liquidaciones: ['screen', 'ownPeriod'],
  mapa: ['chart', 'hideable'],
  mosaico: ['hideable'],
  nota: ['noSubtitle', 'ignoresPeriod', 'ignoresSearch'],
  objeto: ['ownTable'],
  presupuesto: ['ignoresFilters'],
  progreso: ['figure'],
  promociones: ['screen', 'ownPeriod'],
  reloj: ['ignoresFilters'],
  rentabilidad: ['screen'],
  tabla: [],
  ventas: ['screen', 'ownPeriod'],
  vista: ['page', 'noSubtitle', 'ignoresFilters', 'ignoresSearch'],
  visualizacion: ['chart', 'noTableEntry', 'hideable'],
}

/** The traits by kind. A newer server may send a kind that is missing here. It has no traits. */
const TRAITS = new Map<string, Trait[]>(Object.entries(KINDS))

export type FilteredWidget = Pick<WidgetRecord, 'tipo' | 'fuente'>
type Kind = Pick<WidgetRecord, 'tipo'>

const hasAnyTrait =
  (...anyOf: Trait[]) =>
  ({ tipo }: Kind) =>
    anyOf.some((trait) => TRAITS.get(tipo)?.includes(trait))

export const isReconciliationKind = hasAnyTrait('reconciliation')
export const isCompanyTable = hasAnyTrait('ownTable')
export const isFigure = hasAnyTrait('figure')
export const isChartKind = hasAnyTrait('chart')
export const neverUsesPeriod = hasAnyTrait('hidesPeriod')
export const loadsOwnData = hasAnyTrait('reconciliation', 'page')
export const hasOwnHeader = hasAnyTrait('screen', 'ownHeader')
export const hasNoCardInSection = hasAnyTrait('screen', 'page')
export const hasNoSubtitle = hasAnyTrait('ownPeriod', 'ownTable', 'noSubtitle')
export const hidesPeriodLabel = hasAnyTrait('namesNoPeriod')
export const offersTableInMenu = (widget: Kind) => isChartKind(widget) && !hasAnyTrait('noTableEntry')(widget)
export const requiredPermission = (widget: Kind) =>
  DATA_PERMISSIONS.find((permission) => hasAnyTrait(permission)(widget))

export const usesSectionFilters = (widget: Kind) => !hasAnyTrait('ownTable', 'ignoresFilters')(widget)
export const usesSectionPeriod = (widget: Kind) => !hasAnyTrait('ignoresPeriod')(widget)
export const usesSectionSearch = (widget: FilteredWidget) =>
  !asRecord(widget.fuente).origen && !hasAnyTrait('screen', 'ignoresSearch')(widget)
export const isHiddenWithCharts = hasAnyTrait('hideable')
